/*
 * Takes cooperation applications without asking for a profile. The Idempotency-Key header
 * identifies an application, so sending it again updates the stored plan instead of adding a
 * second one, and the answer carries a readable number made from the row's ID.
 */
import { z } from 'zod';
import type { RouteModule } from '../../contract';
import { field, parseInput, readBody } from '../../input';

const MAX_LINE_LENGTH = 200;
const MAX_NOTE_LENGTH = 5000;
const MAX_ITEM_LENGTH = 1000;
const MAX_LIST_LENGTH = 50;

/**
 * Fields made with this may be empty but not too long; the label goes into the error message.
 */
const line = (label: string) => field.text(MAX_LINE_LENGTH, label);
const lines = (label: string) =>
  z.array(field.text(MAX_ITEM_LENGTH, label)).max(MAX_LIST_LENGTH, `${label}最多 ${MAX_LIST_LENGTH} 项`);

export const cooperation: RouteModule = (routes, { db }) => {
  routes.post('/api/public/cooperation-applications', async (c) => {
    const key = parseInput(field.key, c.req.header('Idempotency-Key'));
    const { website, ...plan } = await readBody(c, {
      role: line('博主类型'),
      account: field.requiredText('账号名称', MAX_LINE_LENGTH),
      position: line('账号定位'),
      contact: field.requiredText('联系方式', MAX_LINE_LENGTH),
      name: line('方案名称'),
      goal: line('希望达成的目标'),
      note: field.requiredText('方案详细描述', MAX_NOTE_LENGTH),
      channels: lines('发布平台').min(1, '请至少选择一个计划发布的平台'),
      supports: lines('希望获得的支持').min(1, '请至少选择一项希望获得的支持'),
      flow: lines('内容流程'),
      website: field.text().default(''),
    });
    // Only bots fill in this hidden field. They get the usual response.
    if (website) return c.json({ ok: true });

    // A repeat may bring corrections that were made after a lost answer.
    const stored = await db.one<{ id: number }>(
      `insert into cooperation_applications (idempotency_key, plan, created_at) values ($1, $2, $3)
        on conflict (idempotency_key) do update set plan = excluded.plan
        returning id`,
      [key, plan, c.get('now')],
    );
    // ID 42 becomes CO000042. Longer IDs aren't cut: 1234567 gives CO1234567.
    return c.json({ ok: true, application_no: `CO${String(stored!.id).padStart(6, '0')}` });
  });
};
