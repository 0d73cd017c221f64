import { readFile } from 'node:fs/promises';
import type { Seed } from './seed';

export const PRIVACY_VERSION = '1.0';

const agreements = [
  { slug: 'user_service', version: '1.0', title: 'VESARO 用户服务协议' },
  { slug: 'privacy', version: PRIVACY_VERSION, title: 'VESARO 隐私政策' },
];

export const seedAgreements: Seed = async (rows) => {
  for (const { slug, version, title } of agreements) {
    const content = await readFile(new URL(`agreements/${slug}.md`, import.meta.url), 'utf8');
    await rows.query('insert into app_agreements (slug, version, title, content) values ($1, $2, $3, $4)', [
      slug,
      version,
      title,
      content,
    ]);
  }
};
