import { existsSync, readdirSync, readFileSync } from 'node:fs';
import { join } from 'node:path';
import { checkForbiddenCode } from './rules/forbiddenCode';
import { checkImports } from './rules/imports';
import { checkStyleOwners } from './rules/styleOwners';
import { root } from './steps';

/** Checks the project's own rules, which the compiler and the linter don't cover. */
const files = ['src', 'standalone', 'cloud']
  .filter((folder) => existsSync(join(root, folder)))
  .flatMap((folder) =>
    readdirSync(join(root, folder), { recursive: true, encoding: 'utf8' }).map(
      (name) => `${folder}/${name.replaceAll('\\', '/')}`,
    ),
  )
  .filter((path) => /\.(?:tsx?|css)$/.test(path))
  .map((path) => ({ path, text: readFileSync(join(root, path), 'utf8') }));

const problems = [checkImports, checkStyleOwners, checkForbiddenCode].flatMap((check) => check(files));
for (const problem of problems) console.error(`${problem}\n`);
process.exitCode = problems.length > 0 ? 1 : 0;
