import { stream } from 'hono/streaming';
import { z } from 'zod';
import {
  GUARDIAN_ROLE,
  MAX_QUESTION_LENGTH,
  ROLE_CHAT_FALLBACK_ROLES,
  type RoleInfo,
} from '@/services/insight/model/chatRoles';
import type { Queries, RouteModule } from '../../contract';
import { field, readBody } from '../../input';
import { isUuid, requireCaller, requireProfile } from '../../requests';
import { composeAnswer, type Seeker } from './roleAnswers/compose';
import { speaksOfCrisis } from './roleAnswers/crisis';
import { toChunks, toEvents } from './roleAnswers/events';

const CHUNK_PAUSE_MS = 16;

const COMPANION_ROLES: RoleInfo[] = [
  { role_id: 'muse', display_name: '灵感缪斯', avatar_emoji: '🎨' },
  { role_id: 'listener', display_name: '深夜树洞', avatar_emoji: '🌙' },
];

/** The history on a device may contain another account's conversation; its id then starts a new one. */
async function nextTurn(
  db: Queries,
  profileId: string,
  conversationId: string | null | undefined,
  isCrisis: boolean,
) {
  type Turn = { id: string; turns: number; isAtRisk: boolean };
  const turn = 'id, turns, is_at_risk as "isAtRisk"';
  const continued = await db.one<Turn>(
    `update role_conversations
      set turns = case when $3 then 0 else turns + 1 end, is_at_risk = is_at_risk or $3
      where id = $1 and user_id = $2 returning ${turn}`,
    [isUuid(conversationId) ? conversationId : null, profileId, isCrisis],
  );
  return (
    continued ??
    (await db.one<Turn>(
      `insert into role_conversations (user_id, turns, is_at_risk) values ($1, $2, $3) returning ${turn}`,
      [profileId, isCrisis ? 0 : 1, isCrisis],
    ))!
  );
}

export const roleChat: RouteModule = (routes, { db }) => {
  routes.get('/api/role/list', (c) => {
    requireCaller(c);
    return c.json({ fixed_roles: [...ROLE_CHAT_FALLBACK_ROLES, ...COMPANION_ROLES], custom_roles: [] });
  });

  routes.get('/api/role/ultimate/roles', (c) => {
    requireCaller(c);
    return c.json({ roles: [GUARDIAN_ROLE, ...COMPANION_ROLES] });
  });

  routes.post('/api/chat/role/messages', async (c) => {
    const { profileId } = requireProfile(c);
    const { role_id, query, conversation_id, inputs } = await readBody(c, {
      role_id: field.key,
      query: field.requiredText('问题', MAX_QUESTION_LENGTH),
      conversation_id: z.string().nullish(),
      inputs: field.object.optional(),
    });
    const conversation = await nextTurn(db, profileId, conversation_id, speaksOfCrisis(query));
    const seeker = await db.one<Seeker>('select mbti_type, bazi_data from user_profiles where id = $1', [
      profileId,
    ]);
    const { reasoning, text } = composeAnswer(role_id, query, conversation, seeker!);
    // Only the plain role page sends `inputs`. It would show the reasoning to the user, so it gets none.
    const events = toEvents(query, inputs ? '' : `<think>${reasoning}</think>`, text, conversation.id);

    c.header('Content-Type', 'text/event-stream; charset=utf-8');
    c.header('Cache-Control', 'no-cache');
    return stream(c, async (output) => {
      const closed = new Promise<void>((resolve) => output.onAbort(resolve));
      for (const chunk of toChunks(events)) {
        if (output.aborted) return;
        await output.write(chunk);
        await output.sleep(CHUNK_PAUSE_MS);
      }
      if (query.includes('#stall')) await closed;
    });
  });
};
