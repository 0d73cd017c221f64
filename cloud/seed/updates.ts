import { LOCAL_ORIGIN } from '../origin';
import type { Seed } from './seed';

const VERSION = '1.4.0';
const BUILD = 140;

/** A zip archive without files: no phone installs the local services' bundles. */
const emptyArchive = Buffer.concat([Buffer.from('PK\x05\x06'), Buffer.alloc(18)]);

/** An app release and a web bundle, so that older versions find an update. */
export const seedUpdates: Seed = async (rows) => {
  await rows.query(
    `insert into app_releases (platform, channel, build, version, notes, download_url)
      values ('android', 'official', $1, $2, '更流畅的创作体验，并修复了已知问题。', $3)`,
    [BUILD, VERSION, `${LOCAL_ORIGIN}/download/`],
  );
  await rows.query(
    `insert into web_bundles
        (channel, version, published_at, shipped_with_build, min_native_build, notes, archive)
      values ('official', $1, now(), $2, 120, '页面更新，无需重新安装。', $3)`,
    [VERSION, BUILD, emptyArchive],
  );
};
