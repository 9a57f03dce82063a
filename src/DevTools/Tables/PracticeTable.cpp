/*
 * Sets up an offline game against bots with made-up records, then loads the game's scene. open
 * closes the last scene, has makeRoom seat the user and the others, and passes the room to enter,
 * which publishes it through the games manager before the load begins. The users' pictures are
 * drawn from built-in art and put in the image cache under practice paths.
 */
#include "DevTools/Tables/PracticeTable.h"

#include "Core/App/Feature.h"
#include "Core/App/VelkManager.h"
#include "Host/Tasks/Detach.h"
#include "Storage/FileManagerController.h"
#include "Storage/GamesManager.h"
#include "UI/Theme/Artwork.h"

#include <QBuffer>

//! Keeps a built-in face on the device, as if it had come from the server. Gives its server path.
static QString face(const QString& art) {
    const QString path = QStringLiteral("practice/%1.png").arg(art);
    const ImageCache& images = VelkManager::Instance()->fileManagerController->fileManager->images;
    // The path doubles as the cache key, so a face is drawn and encoded once and found here on
    // later calls.
    if (images.CheckForExistFile(path)) return path;
    QByteArray png;
    QBuffer buffer(&png);
    Artwork::draw(Artwork::pathOf(QStringLiteral("avatars/") + art), {256, 256}).save(&buffer, "PNG");
    images.SaveByte(path, png);
    return path;
}

static std::shared_ptr<User> somebody(int id, const char16_t* name, const char* art) {
    auto user = std::make_shared<User>();
    user->Id = id;
    user->Name = QString::fromUtf16(name);
    user->Avatar = face(QLatin1String(art));
    return user;
}

QStringList PracticeTable::games() {
    QStringList names;
    for (const Feature::Scene& scene : Feature::scenes())
        names.append(scene.name);
    names.sort();
    return names;
}

std::shared_ptr<Room> PracticeTable::makeRoom(int points, int seats) {
    // A reference, so the made-up user is stored in the app's user data when nobody is there, and
    // stays after this call. A user already present is kept.
    std::shared_ptr<User>& own = VelkManager::Instance()->userData->user;
    if (!own) own = somebody(1, u"آرش کمانگیر", "avatar-01");
    static const std::pair<const char16_t*, const char*> others[] = {
        {u"نگار ستوده", "avatar-02"}, {u"کاوه", "bot-1"},  {u"شیرین", "bot-2"},
        {u"بهرام", "avatar-05"},      {u"مهتاب", "bot-3"}, {u"سیاوش", "avatar-07"},
        {u"لاله", "avatar-08"},       {u"رستم", "bot-4"},  {u"پروانه", "avatar-10"},
    };
    std::vector<std::shared_ptr<User>> users{own};
    // With 4 seats the first three names join the user, with ids 2, 3 and 4, each one above the
    // number seated so far. Beyond 10 seats the names run out and the room stays at ten; with 1 or
    // fewer the user sits alone.
    for (const auto& [name, art] : others)
        if (int(users.size()) < seats) users.push_back(somebody(int(users.size()) + 1, name, art));
    auto room = std::make_shared<Room>();
    room->Id = 1;
    room->GameMode = quint8(TypeRunGame::MultiplayerOfflineBot);
    room->GameRound = points;
    for (const auto& user : users) {
        auto present = std::make_shared<Present>();
        present->Id = user->Id;
        present->RoomId = room->Id;
        present->UserId = user->Id;
        // Read before the append, so chairs count from 0 and the user gets the first.
        present->ChairNumber = quint8(room->Presents.size());
        present->IsSeat = present->IsReady = true;
        present->user = user;
        room->Presents.append(present);
    }
    return room;
}

void PracticeTable::enter(const QString& gameName, const std::shared_ptr<Room>& room) {
    VelkManager* root = VelkManager::Instance();
    auto game = std::make_shared<Game>();
    game->Name = gameName;
    game->GameMode = room->GameMode;
    game->room = room;
    // Both are set before the load starts, so that the new scene can find its game and room there.
    // The room must not be null, as its mode has been read above.
    root->gamesManager->ActiveGame = game;
    root->gamesManager->ActiveRoom = room;
    // Not waited for: enter returns while the scene may still be loading.
    host::detach(root->SceneManage->loadSceneAsync(gameName), QStringLiteral("practice table"));
}

void PracticeTable::open(const QString& gameName, int points, int seats) {
    const VelkManager* root = VelkManager::Instance();
    if (!root || !root->gamesManager) return;
    root->SceneManage->UnloadLastScene(); // there is room for one table
    enter(gameName, makeRoom(points, seats));
}
