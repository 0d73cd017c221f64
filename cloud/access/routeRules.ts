/*
 * Maps each call of the own API to the access that the tests expect: open to everybody, open to
 * accounts, or a set of requests that name the owner's data. Each group of routes has a function
 * that builds its rules from the ids of the belongings, and `routeRules` merges them into one
 * object. Keys must equal the registered method and path without parameter patterns, since the
 * tests compare both lists. If two groups had the same key, the later one would silently replace
 * the earlier one.
 */
import type { Belongings } from './belongings';

/** A request that refers to the owner's data. */
export interface Attempt {
  /** The values of the path's parameters, in order. */
  params?: string[];
  /**
   * Appended to the path as its search part.
   */
  query?: Record<string, string>;
  /**
   * If both this and `form` are missing, calls other than GET send `{}`.
   */
  json?: object;
  /**
   * Sent URL-encoded, and takes precedence over `json` if both are given.
   */
  form?: Record<string, string>;
  /** The call succeeds without any effect, where others refuse. */
  ignored?: boolean;
}

/**
 * - `everybody`: needs no session.
 * - `signedIn`: needs a session, and takes no private ids. Read calls are tested all the same.
 * - Attempts: each must reveal and change nothing for anybody but the owner.
 */
export type RouteRule = 'everybody' | 'signedIn' | Attempt | Attempt[];

/** Calls that take private ids but need no session. */
export const OPEN_WITH_IDS = ['GET /api/music-library/:id/audio', 'POST /api/music-library/:id/play'];

/**
 * Gives several calls the same rule: `all('signedIn', ['GET /a', 'GET /b'])` yields two entries.
 * They share one object, so nobody may modify a rule while using it.
 */
const all = (rule: RouteRule, calls: string[]) => Object.fromEntries(calls.map((call) => [call, rule]));
/**
 * Expects a stranger to get 403 or 404. The values fill the path's parameters from left to right.
 */
const at = (...params: string[]): Attempt => ({ params });
/**
 * Expects a stranger to get 200 without the owner's data and without a change to existing rows. It
 * suits calls that look up ids among the caller's own things, where an unknown id is no error.
 */
const ignored = (...params: string[]): Attempt => ({ params, ignored: true });

/**
 * The stranger and the owner send the same value, since both send each attempt unchanged.
 */
const client_request_id = 'attempt';
/**
 * Doesn't contain the secret, so a reply that repeats the input isn't mistaken for a leak.
 */
const title = 'Mine now';
const image_model = 'VESARO-image-2';

/**
 * Takes no belongings, as none of these calls is tried with an id from the owner's data. Of the
 * signed-in ones, the stranger tries just the GET calls; for the others, the tests check only that
 * visitors get 401.
 */
const accountRules = () => ({
  ...all('everybody', [
    'GET /api/app/agreements',
    'GET /api/app/bundle-version',
    'GET /api/app/bundles/:channel/:version',
    'GET /api/app/legal-qualifications',
    'GET /api/app/privacy-policy.html',
    'GET /api/app/publisher-key',
    'GET /api/app/version',
    'GET /api/feature-toggles',
    'GET /api/platform-ads/discover-carousel',
    'GET /api/platform-ads/inspiration-carousel',
    'GET /api/role/music-journey/beat-catcher-demo/snail-champion.mp3',
    'GET /api/role/music-journey/beat-catcher-demo/snail-champion.txt',
    'POST /api/invitations/validate-code',
    'POST /api/phone-auth/password-login',
    'POST /api/public/cooperation-applications',
  ]),
  ...all('signedIn', [
    'GET /api/account-deletion/preview',
    'POST /api/account-deletion/verify-password',
    'POST /api/account-deletion/submit',
    'POST /api/app/agreements/accept',
    'GET /api/discover/modules',
    'POST /api/discover/modules/access',
    'GET /api/membership/me',
    'GET /api/membership/rules',
    'POST /api/invitations/bind',
    'GET /api/invitations/me',
    'POST /api/invitations/share-payload',
    'GET /api/role/music-journey/progress',
    'GET /api/tasks/overview',
  ]),
});

/**
 * The message names the owner's conversation, yet the stranger is to get a normal reply. Rows may
 * be added for the stranger, but the owner's conversation must stay as it is.
 */
const insightRules = (own: Belongings): Record<string, RouteRule> => ({
  ...all('signedIn', ['POST /api/bazi/calculate', 'GET /api/role/list', 'GET /api/role/ultimate/roles']),
  'POST /api/chat/role/messages': {
    json: { role_id: 'guardian', query: '#fail', conversation_id: own.conversation },
    ignored: true,
  },
});

/**
 * Covers songs at all their stages: the private vault item, the unpublished library entry, the
 * provider's copy of the audio and the job that makes a song. Each has its own id, so a call must
 * be tried with the one that it looks up.
 */
function musicRules(own: Belongings): Record<string, RouteRule> {
  // Fields that the region edit and the new track have in common. The audio id is the owner's; the
  // texts only make the request complete.
  const passage = { upload_audio_id: own.providerAudio, title, lyrics: title, prompt: title };
  // Both calls that resolve a song accept either kind of id, so each call is tried twice, once per
  // query.
  const songQueries: Attempt[] = [
    { query: { vault_item_id: own.song } },
    { query: { library_id: own.librarySong } },
  ];
  // The chart call names nothing private. As an ignored attempt, it still checks that the
  // stranger's chart holds no secret and that the owner gets a different one. Queues and trial
  // tracks are looked up among the caller's own, so foreign ids are ignored there. The calls in
  // `OPEN_WITH_IDS` appear again with the private library song: they need no session, but must
  // refuse a stranger all the same.
  return {
    'GET /api/music-library/list': 'everybody',
    ...all('signedIn', [
      'GET /api/role/music/list',
      'GET /api/role/music/jobs/capabilities',
      'GET /api/role/music/jobs/capabilities/stream',
      'POST /api/role/music/jobs/lyrics',
      'POST /api/role/music/jobs/cover-lyrics',
      'POST /api/role/music/upload-audio',
      'GET /api/role/player-queues/list',
      'GET /api/role/trial/list',
    ]),
    'GET /api/music-charts/placement/:placement/:chart': [ignored('music', 'overall_tracks')],
    'POST /api/role/music/jobs': {
      json: {
        role_id: 'music_composer_cover',
        source_vault_item_id: own.song,
        music_params: {
          music_model: 'music-cover',
          music_inspiration: 'Slower and sadder',
          refer_voice_url: own.audioUrl,
        },
      },
    },
    'POST /api/role/music/jobs/cover-preprocess': {
      json: { audio_url: own.audioUrl, source_vault_item_id: own.song },
    },
    'POST /api/role/music/jobs/region-edit': { json: { ...passage, edit_start: 0, edit_end: 5000 } },
    'POST /api/role/music/jobs/track': {
      json: { ...passage, generate_type: 'Drums', generate_start: 0, generate_end: 5000 },
    },
    ...all(at(own.musicJob), ['GET /api/role/music/jobs/:id', 'POST /api/role/music/jobs/:id/cancel']),
    'POST /api/mureka/files/upload': { form: { purpose: 'audio', source_vault_item_id: own.song } },
    ...all(songQueries, ['GET /api/desktop/music/playback/resolve', 'GET /api/music-library/resolve']),
    ...all(at(own.librarySong), ['GET /api/music-library/:id', ...OPEN_WITH_IDS]),
    'POST /api/music-library/:id/like': { params: [own.librarySong], json: { liked: true } },
    'POST /api/role/music-journey/beat-sync': {
      json: {
        song_id: own.librarySong,
        song_title: title,
        lrc_text: `[00:01.00]${title}`,
        line_count: 1,
        source: 'free',
      },
    },
    ...all(ignored(own.queue), ['GET /api/role/player-queues/:id', 'DELETE /api/role/player-queues/:id']),
    'POST /api/role/player-queues/sync': { json: { queues: [{ id: own.queue, tracks: [] }] }, ignored: true },
    'POST /api/role/trial/add': { json: { track: { id: own.song } }, ignored: true },
    'DELETE /api/role/trial/:id': ignored(own.song),
    'POST /api/role/music/save': { json: { item_id: own.song } },
    'POST /api/role/music/publish': { json: { item_id: own.song } },
    'POST /api/role/music/cover': { json: { song_id: own.song, cover_url: own.audioUrl } },
    'PATCH /api/role/music/:itemId/title': { params: [own.song], json: { title } },
    'DELETE /api/role/music/:id': at(own.song),
  };
}

/**
 * Two kinds of playlists appear here: the owner's own one and its entry in the public library,
 * which have different ids. A song is added both to the owner's playlist and to the stranger's.
 * The second attempt matters because the stranger may edit that playlist, so the refusal has to
 * come from the check of the song.
 */
const playlistRules = (own: Belongings, strangersPlaylist: string): Record<string, RouteRule> => ({
  ...all('signedIn', [
    'GET /api/playlist-library/favorites',
    'GET /api/role/playlist/list',
    'POST /api/role/playlist/create',
  ]),
  'GET /api/playlist-library/work-detail/:id': at(own.playlistWork),
  ...all(at(own.libraryPlaylist), [
    'GET /api/playlist-library/:id',
    'GET /api/playlist-library/:id/favorited',
    'GET /api/playlist-library/:id/subscribed',
    'POST /api/playlist-library/:id/favorite',
    'POST /api/playlist-library/:id/subscribe',
    'POST /api/playlist-library/:id/play',
  ]),
  'POST /api/role/playlist/:id/songs': [own.playlist, strangersPlaylist].map((playlist) => ({
    params: [playlist],
    json: { vault_item_ids: [own.song] },
  })),
  'DELETE /api/role/playlist/:id/songs/:songId': at(own.playlist, own.song),
  ...all(at(own.playlist), [
    'GET /api/role/playlist/:id',
    'PATCH /api/role/playlist/:id',
    'POST /api/role/playlist/:id/publish',
    'DELETE /api/role/playlist/:id',
  ]),
});

/**
 * Calls that start from a vault item or import a separation must refuse foreign ids. Looking up a
 * result by its request id or hash just finds nothing for a stranger, so those attempts are marked
 * as ignored.
 */
function audioToolRules(own: Belongings): Record<string, RouteRule> {
  // The address of the owner's audio, sent along with the ids so that the requests are complete.
  const source_url = own.audioUrl;
  // Both import calls share one body that has the fields of either. The same separation id is
  // ignored when a stranger asks for its state, but refused when the stranger tries to import it.
  return {
    // Calls that take a URL fetch it without the caller's session, so they can't read private files.
    ...all('signedIn', [
      'POST /api/audio-lab/upload',
      'GET /api/audio-lab/source-proxy',
      'GET /api/audio-lab/health',
      'POST /api/audio-lab/preview',
      'POST /api/audio-lab/mix',
      'GET /api/audio-lab/mvsep/models',
      'POST /api/audio-lab/mvsep/jobs',
      'GET /api/audio-lab/groups',
    ]),
    'POST /api/audio-lab/process': {
      json: { source_url, title, source_item_id: own.song, client_request_id: own.requestId },
      ignored: true,
    },
    'GET /api/audio-lab/process/results/:requestId': ignored(own.requestId),
    'GET /api/audio-lab/mix/results/:requestId': ignored(own.requestId),
    'POST /api/audio-lab/master': { json: { source_item_id: own.song, title, preset_keys: [] } },
    ...all(ignored(own.separation), [
      'GET /api/audio-lab/mvsep/jobs/:hash',
      'GET /api/audio-lab/mvsep/imports/:hash',
    ]),
    ...all(
      {
        json: {
          mvsep_hash: own.separation,
          title,
          source_url,
          origin_source_url: source_url,
          stems: [{ source_url }],
        },
      },
      ['POST /api/audio-lab/mvsep/import', 'POST /api/audio-lab/mvsep/import-group'],
    ),
    'GET /api/audio-lab/groups/:id': at(own.stemGroup),
  };
}

/**
 * Nearly all of these calls find the owner through the project and branch. One large body
 * therefore serves many calls, and a refusal of it has to come from these two ids, because the
 * rest of the body names nothing stored.
 */
function mvProjectRules(own: Belongings): Record<string, RouteRule> {
  // Spelled as the API's fields, so the same object works in a JSON body and as a query.
  const ids = { project_id: own.project, branch_id: own.branch };
  // Has enough fields to pass as a script, an image, a storyboard or a character. Its id belongs
  // to no belonging, so it can't be what gets a stranger refused.
  const part = { id: 'part', title, body: title, protagonist_1_description: title };
  /** All the fields that any of these calls requires before it checks the owner. */
  const json = {
    ...ids,
    client_request_id,
    image_model,
    title,
    aspect_ratio: '16:9',
    song_id: part.id,
    song_title: title,
    mv_type: part,
    creative_brief: title,
    protagonist_count: 1,
    script: part,
    regenerate_image: false,
    character_description: title,
    character_images: [part],
    image: part,
    prompt: title,
    expected_revision: 0,
    plan: {},
    confirm: true,
    state_id: part.id,
    storyboard: part,
    storyboard_id: part.id,
    target: 'last_frame',
    action: 'remove',
    version_id: part.id,
    clips: [
      {
        storyboard_id: part.id,
        mode: 'image_to_video',
        model: 'kling-3.0',
        resolution: '720p',
        duration_seconds: 5,
        audio_policy: 'silent',
      },
    ],
    timeline: [],
    transitions: [],
    subtitles: [],
    duration_seconds: 5,
  };
  // The two parameters are filled from `[own.project, own.branch]`, so their order in the path
  // matters.
  const branch = '/api/mv-video/projects/:id/branches/:branchId';
  // A path prefix, unrelated to the `clips` field in the body above.
  const clips = '/api/mv-video-generation/mv';
  // The shared attempt also covers the GET of a branch; its JSON is dropped when sent, so only the
  // path counts there. For the storyboard versions it is the reverse: the path holds just `part`,
  // and the owner's project and branch come in the body or the query. The analysis calls are
  // marked as ignored, so a stranger gets 200 for them.
  return {
    'GET /api/mv-visual-styles/catalog': 'everybody',
    ...all('signedIn', [
      'GET /api/mv-video/projects',
      'POST /api/mv-video/projects',
      'GET /api/mv-video/assets/image-proxy',
      'GET /api/mv-video-generation/models',
    ]),
    ...all({ json: { url: own.audioUrl, source_vault_item_id: own.song }, ignored: true }, [
      'POST /api/mureka/analyze/describe',
      'POST /api/mureka/analyze/recognize',
    ]),
    'GET /api/mv-video/audio-analysis/tasks/:id': at(own.analysis),
    ...all({ json }, [
      'POST /api/mv-video/audio-analysis/tasks',
      'POST /api/mv-video/scripts/generate',
      'POST /api/mv-video/scripts/retry-image',
      'POST /api/mv-video/scripts/adjust',
      'POST /api/mv-video/characters/generate',
      'POST /api/mv-video/characters/regenerate-image',
      'POST /api/mv-video/storyboards/generate',
      'POST /api/mv-video/storyboards/retry-image',
      'POST /api/mv-video/storyboards/adjust',
      `POST ${clips}/storyboards/assets`,
      `POST ${clips}/generate`,
      `PATCH ${clips}/timeline`,
      `POST ${clips}/export`,
    ]),
    ...all({ params: [own.project, own.branch], json }, [
      `GET ${branch}`,
      `POST ${branch}/activate`,
      `POST ${branch}/production/ensure`,
      `POST ${branch}/beat-segment-plan/generate`,
      `PUT ${branch}/beat-segment-plan`,
      `POST ${branch}/scene-plan/generate`,
      `POST ${branch}/scene-assets/generate`,
      `POST ${branch}/scene-assets/confirm`,
    ]),
    [`GET ${clips}/tasks`]: { query: ids },
    [`POST ${clips}/tasks/:id/retry`]: at(own.clipTask),
    [`PUT ${clips}/storyboards/:id/selected-version`]: { params: [part.id], json },
    [`DELETE ${clips}/storyboards/:id/versions/:versionId`]: { params: [part.id, part.id], query: ids },
    ...all(at(own.project), [
      'GET /api/mv-video/projects/:id',
      'PATCH /api/mv-video/projects/:id',
      'DELETE /api/mv-video/projects/:id',
    ]),
  };
}

/**
 * The vault keeps songs and images in different tables, so the import is tried once for each media
 * type with a matching id. Listing the vault by category takes no id and must succeed for a
 * stranger. The owner's video is in that same category with a secret title, so a list that isn't
 * limited to the caller would show it.
 */
const videoRules = (own: Belongings): Record<string, RouteRule> => ({
  ...all('signedIn', [
    'POST /api/vidu-video/assets',
    'GET /api/vidu-video/capabilities',
    'GET /api/vidu-video/tasks',
  ]),
  'POST /api/vidu-video/assets/from-vault': [
    { query: { media_type: 'audio' }, form: { source_id: own.song } },
    { query: { media_type: 'image' }, form: { source_id: own.image } },
  ],
  'POST /api/vidu-video/tasks': {
    json: {
      mode: 'image_to_video',
      payload: { title, model: 'viduq3-pro', images: [own.videoAsset] },
      client_request_id,
    },
  },
  ...all(at(own.viduTask), ['POST /api/vidu-video/tasks/:id/retry', 'POST /api/vidu-video/tasks/:id/cancel']),
  'POST /api/mureka/generate/lyrics-video': {
    json: {
      title,
      upload_audio_id: own.providerAudio,
      background_id: own.image,
      aspect_ratio: '9:16',
      layout: 'layout_1',
    },
  },
  'GET /api/mureka/lyrics-videos': { query: { item_id: own.mv } },
  'GET /api/mv-video-generation/vault': { query: { category: 'mv_works' }, ignored: true },
  'POST /api/mv-video-generation/publish': { json: { item_id: own.mv, title } },
  ...all(at(own.mv), [
    'GET /api/creative-vault/mv/:id/usages',
    'GET /api/creative-vault/mv/:id/download',
    'DELETE /api/creative-vault/mv/:id',
  ]),
});

/**
 * Generated and uploaded images are stored in separate tables, so each attempt pairs a source type
 * with an id from the matching table. A wrong pair would be refused even for the owner and prove
 * nothing. Changing a foreign memo must fail with 403 or 404, while deleting one reports success
 * and does nothing. The image list is likewise to ignore a foreign `item_id`.
 */
const imageRules = (own: Belongings): Record<string, RouteRule> => ({
  'GET /api/role/image/queues': 'signedIn',
  'GET /api/role/image/list': { query: { item_id: own.image }, ignored: true },
  'POST /api/role/image/tasks': [
    { source_type: 'generated', image_id: own.image },
    { source_type: 'uploaded', image_id: own.uploadedImage },
  ].map((reference) => ({
    json: { prompt: title, aspect_ratio: '1:1', n: 1, image_model, subject_references: [reference] },
  })),
  'GET /api/role/image/tasks/:batchId': at(own.imageBatch),
  ...all({ json: { item_id: own.image, title } }, [
    'POST /api/role/image/save',
    'POST /api/role/image/publish',
  ]),
  'GET /api/role/image/:source/:id/usages': [at('generated', own.image), at('uploaded', own.uploadedImage)],
  'GET /api/mv-video/assets/vault-image-proxy': [
    { query: { source_type: 'generated', image_id: own.image } },
    { query: { source_type: 'uploaded', image_id: own.uploadedImage } },
  ],
  ...all(at(own.image), ['GET /api/role/image/:id/download', 'DELETE /api/role/image/:id']),
  'DELETE /api/role/image/uploaded/:id': at(own.uploadedImage),
  'PUT /api/creative-vault/memo/:id': { params: [own.memo], json: { module: 'diary', metadata: {} } },
  'DELETE /api/creative-vault/memo/:id': ignored(own.memo),
});

/**
 * Covers published works and what hangs on them: likes, comment threads and share links. The
 * owner's works are all private, so each of these must be refused to a stranger, even where liking
 * or sharing a public work is allowed.
 */
function workRules(own: Belongings): Record<string, RouteRule> {
  // All fields are strings, so the result fits a query as well as a JSON body.
  const like = (target_type: string, target_id: string) => ({
    interaction_type: 'like',
    target_type,
    target_id,
  });
  // The same song can be reached as a work and as a library entry, so a like is tried on both, and
  // on the playlist, too.
  const likes = [
    like('profile_work', own.work),
    like('music_library', own.librarySong),
    like('playlist_library', own.libraryPlaylist),
  ];
  // Listing a user's works needs no attempt: its missing parameter is filled with the owner's
  // profile, so a stranger's GET must not show the private ones. The four calls on a single work
  // share a body that asks for `public`; if a stranger's request took effect, the work would be
  // exposed and the snapshot would show the change.
  return {
    ...all('signedIn', [
      'GET /api/profile-works/mine',
      'GET /api/profile-works/public',
      'GET /api/profile-works/users/:userId',
      'GET /api/profile-works/interactions/:type',
      'GET /api/profile-works/interaction-notifications',
    ]),
    'GET /api/profile-works/interactions/status': { query: likes[0]! },
    'POST /api/profile-works/interactions': likes.map((target) => ({ json: { ...target, enabled: true } })),
    'POST /api/comment-threads/ensure': [
      { json: { thread_type: 'profile_work', thread_key: own.work, title } },
      { json: { thread_type: 'song', thread_key: own.librarySong, title } },
    ],
    'GET /api/share-links/:shareId': at(own.shareLink),
    'POST /api/share-links/:shareId/sent': {
      params: [own.shareLink],
      json: { transaction: title, scene: 'copy', result: 'ERR_OK' },
    },
    ...all({ params: [own.work], json: { description: title, visibility: 'public' } }, [
      'GET /api/profile-works/:id',
      'PATCH /api/profile-works/:id/description',
      'PATCH /api/profile-works/:id/manage',
      'DELETE /api/profile-works/:id',
    ]),
    'POST /api/share-links': {
      json: {
        target_type: 'profile_work',
        target_id: own.work,
        scene: 'copy',
        idempotency_key: own.requestId,
      },
    },
  };
}

/**
 * The circle is private, and only its creator and the friend are members, so a stranger must be
 * refused even for reading its join requests. Where a path has two parameters, the circle comes
 * first and the request or member second. The new post asks to be public, but a stranger still may
 * not post it in this circle.
 */
const socialRules = (own: Belongings): Record<string, RouteRule> => ({
  ...all('signedIn', [
    'POST /api/circles',
    'POST /api/circles/:circleId/join-request',
    'POST /api/social/threads/direct/:profileId',
    'POST /api/social/follows/:userId',
    'DELETE /api/social/follows/:userId',
    'POST /api/social/posts',
  ]),
  ...all(at(own.circle), ['GET /api/circles/:circleId/join-requests', 'PATCH /api/circles/:circleId']),
  ...all(at(own.circle, own.joinRequest), [
    'POST /api/circles/:circleId/join-requests/:requestId/approve',
    'POST /api/circles/:circleId/join-requests/:requestId/reject',
  ]),
  'POST /api/circles/:circleId/posts': {
    params: [own.circle],
    json: { body: title, circle_visibility: 'public' },
  },
  'DELETE /api/circles/:circleId/members/:userId': at(own.circle, own.friend),
  'DELETE /api/social/posts/:postId': at(own.post),
});

/** Who may make each call of the own API, by method and path. */
export const routeRules = (own: Belongings, strangersPlaylist: string): Record<string, RouteRule> => ({
  ...accountRules(),
  ...insightRules(own),
  ...musicRules(own),
  ...playlistRules(own, strangersPlaylist),
  ...audioToolRules(own),
  ...mvProjectRules(own),
  ...videoRules(own),
  ...imageRules(own),
  ...workRules(own),
  ...socialRules(own),
});
