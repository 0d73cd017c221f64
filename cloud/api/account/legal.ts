import { marked } from 'marked';
import type { RouteModule } from '../../contract';

/** Placeholders, since a local installation has no licences. */
const qualifications = [
  { id: 'icp', name: 'ICP 备案号', number: '本地演示环境', image_url: '' },
  { id: 'algorithm', name: '生成式人工智能服务备案', number: '本地演示环境', image_url: '' },
];

export const legal: RouteModule = (routes, { db }) => {
  routes.get('/api/app/legal-qualifications', (c) =>
    c.json({ data: { qualifications: { items: qualifications } } }),
  );

  routes.get('/api/app/privacy-policy.html', async (c) => {
    const policy = await db.one<{ title: string; version: string; content: string }>(
      "select title, version, content from app_agreements where slug = 'privacy' and is_active",
    );
    if (!policy) return c.text('Not found', 404);
    return c.html(policyPage(policy.title, policy.version, await marked.parse(policy.content)));
  });
};

const policyPage = (title: string, version: string, content: string) => `<!doctype html>
<html lang="zh-CN">
<meta charset="UTF-8">
<meta name="viewport" content="width=device-width, initial-scale=1">
<meta http-equiv="Content-Security-Policy" content="default-src 'none'; style-src 'unsafe-inline'">
<title>${title}</title>
<style>
  :root { color-scheme: light dark; }
  body { max-width: 42rem; margin: 0 auto; padding: 32px 20px 64px; font: 16px/1.8 system-ui, sans-serif; }
  h1 { font-size: 1.6rem; line-height: 1.4; }
  h2 { margin-top: 2.2em; font-size: 1.2rem; }
  h3 { font-size: 1rem; }
  small { opacity: 0.7; }
</style>
<h1>${title}</h1>
<small>${version}</small>
${content}
</html>
`;
