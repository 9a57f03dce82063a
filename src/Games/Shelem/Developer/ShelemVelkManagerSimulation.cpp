/*
 * Makes up four people with numbered names for chairs 0 to 3; another call appends four more.
 */
#include "Games/Shelem/Developer/ShelemVelkManagerSimulation.h"

void ShelemVelkManagerSimulation::CreatePresents() {
    for (quint8 chair = 0; chair < 4; ++chair) {
        const auto present = std::make_shared<Present>();
        present->ChairNumber = chair;
        present->user = std::make_shared<User>();
        present->user->Name = QStringLiteral("بازیکن") + QString::number(chair);
        presents.append(present);
    }
}
