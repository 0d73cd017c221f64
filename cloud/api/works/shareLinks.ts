/*
 * Creates share links for public, approved works, serves them until they expire, and records
 * reports about sending them. Creating and reading a link end in the same description step, which
 * checks the work again, so a link is refused once its work is hidden. Each description carries a
 * signed card with a drawn thumbnail. Invitations reuse that card with their own address and have
 * no stored link.
 */
import { createHash, createHmac, randomBytes } from 'node:crypto';
import { z } from 'zod';
import { HttpError, type Queries, type RouteModule } from '../../contract';
import { field, readBody } from '../../input';
import { invitationCodeOf, invitationUrl } from '../../records/invitations';
import { visibleWork, type WorkRow } from '../../records/workRows';
import { isUuid, requireProfile } from '../../requests';
import { inThread } from '../../threads/inThread';

/**
 * Seven days, or 604,800,000 milliseconds, counted from the time of the request that creates the
 * link.
 */
const LINK_TTL_MS = 7 * 24 * 3600_000;
const THUMBNAIL_PX = 80;
const shareScene = z.enum(['session', 'timeline', 'copy']);

interface LinkRow {
  id: string;
  work_id: string;
  expires_at: Date;
}

/**
 * Missing, private and unapproved works get this same answer, so the caller can't tell which case
 * applies.
 */
const unavailable = () =>
  new HttpError(404, { code: 'SHARE_TARGET_UNAVAILABLE', message: '该内容暂不可分享' });

/** The page that shows the work; songs and playlists open on their owner's page. */
function workUrl(origin: string, { id, work_type, owner_id }: WorkRow, shareId: string): string {
  // A type without an entry gives undefined and takes the second form: mv work w with link s opens
  // /mv-work/w?share=s, while a song of owner o opens /user/o?work=w&share=s.
  const ownPage = { image: 'image-work', mv: 'mv-work' }[work_type];
  return ownPage
    ? `${origin}/${ownPage}/${id}?share=${shareId}`
    : `${origin}/user/${owner_id}?work=${id}&share=${shareId}`;
}

export const shareLinks: RouteModule = (routes, { db }) => {
  // Made anew whenever the routes are registered and kept only in memory, so the same card gets a
  // different signature after a restart.
  const key = randomBytes(32);

  /** The share card, signed so that the phone can't change it. */
  async function wechatPayload(title: string, description: string, url: string, imageSeed: string) {
    const thumbnail = Buffer.from(
      await inThread('drawImage', imageSeed, { width: THUMBNAIL_PX, height: THUMBNAIL_PX }, 'jpg'),
    );
    const thumbnailHash = createHash('sha256').update(thumbnail).digest('hex');
    // The order of the fields and the newline between them are part of the signature. The image
    // takes part through its hash, so a changed thumbnail would no longer match.
    const message = [title, description, url, thumbnailHash].join('\n');
    return {
      title,
      description,
      webpage_url: url,
      thumb_data_base64: thumbnail.toString('base64'),
      thumb_data_hash: thumbnailHash,
      msg_signature: createHmac('sha256', key).update(message).digest('hex'),
    };
  }

  async function describe(rows: Queries, link: LinkRow, profileId: string, origin: string) {
    const work = await visibleWork(rows, link.work_id, profileId);
    // Stricter than visibleWork alone, which may return a work that is not public. A missing work
    // fails the first comparison too, as undefined is not 'public'.
    if (work?.visibility !== 'public' || work.review_status !== 'approved') throw unavailable();
    const url = workUrl(origin, work, link.id);
    return {
      share_id: link.id,
      share_url: url,
      expires_at: link.expires_at,
      wechat_payload: await wechatPayload(work.title, work.description || 'VESARO', url, work.id),
    };
  }

  /** A share link of the caller that is still active. */
  async function activeLink(shareId: string, profileId: string, now: number): Promise<LinkRow> {
    // A malformed id stops at isUuid before it reaches the query. It gets the same 404 as a link
    // of another profile or one that has expired; a link whose expiry equals `now` counts as
    // expired.
    const link =
      isUuid(shareId) &&
      (await db.one<LinkRow>(
        'select id, work_id, expires_at from share_links where id = $1 and profile_id = $2 and expires_at > $3',
        [shareId, profileId, new Date(now)],
      ));
    if (!link) throw new HttpError(404, { code: 'SHARE_LINK_NOT_FOUND', message: '分享链接已失效' });
    return link;
  }

  routes.post('/api/share-links', async (c) => {
    const { profileId } = requireProfile(c);
    const { target_id, scene, idempotency_key } = await readBody(c, {
      target_type: z.literal('profile_work'),
      target_id: field.key,
      scene: shareScene,
      idempotency_key: field.uuid,
    });
    const link = await db.transaction(async (rows) => {
      if (!(await visibleWork(rows, target_id, profileId))) throw unavailable();
      // Setting the scene to its own value changes nothing, but makes `returning` yield the
      // existing row, which `do nothing` would not. A retry with the same key thus gets the first
      // link back, with its original work and expiry.
      const kept = await rows.one<LinkRow>(
        `insert into share_links as link (profile_id, work_id, scene, idempotency_key, expires_at)
          values ($1, $2, $3, $4, $5)
          on conflict (profile_id, idempotency_key) do update set scene = link.scene
          returning id, work_id, expires_at`,
        [profileId, target_id, scene, idempotency_key, new Date(c.get('now') + LINK_TTL_MS)],
      );
      // Describing inside the transaction means that a work which can't be shared also undoes the
      // insert above.
      return describe(rows, kept!, profileId, c.get('origin'));
    });
    return c.json(link);
  });

  routes.get('/api/share-links/:shareId', async (c) => {
    const { profileId } = requireProfile(c);
    const link = await activeLink(c.req.param('shareId'), profileId, c.get('now'));
    return c.json(await describe(db, link, profileId, c.get('origin')));
  });

  routes.post('/api/share-links/:shareId/sent', async (c) => {
    const { profileId } = requireProfile(c);
    const { transaction, scene, result } = await readBody(c, {
      transaction: field.text(),
      scene: shareScene,
      result: field.key,
    });
    const link = await activeLink(c.req.param('shareId'), profileId, c.get('now'));
    // A report that conflicts with a stored one is dropped and still answered with ok, so the
    // client can send it again.
    await db.query(
      `insert into share_reports (share_id, scene, result, transaction) values ($1, $2, $3, $4)
        on conflict do nothing`,
      [link.id, scene, result, transaction],
    );
    return c.json({ ok: true });
  });

  routes.post('/api/invitations/share-payload', async (c) => {
    const { profileId } = requireProfile(c);
    // The invitation code itself identifies the inviter, so no share link is inserted and this
    // address gets no expiry here.
    const url = invitationUrl(c.get('origin'), await invitationCodeOf(db, profileId));
    return c.json({
      invite_url: url,
      wechat_payload: await wechatPayload('来 VESARO，一起创作', '用我的邀请码加入', url, 'invitation'),
    });
  });
};
