/**
 * What visitors without a session send. It opens nothing that isn't public, is the same on every machine, so
 * that a build fits each, and is recognised as it stands: the key that signed it was thrown away.
 */
export const LOCAL_ANON_KEY =
  'eyJhbGciOiJIUzI1NiIsInR5cCI6IkpXVCJ9.eyJyb2xlIjoiYW5vbiIsImlzcyI6InZlc2Fyby1sb2NhbCIsImlhdCI6MTczNTY4OTYwMCwiZXhwIjo0MTAyNDQ0ODAwfQ.jrUqvE3QPl2V3u63tUTzPCAGiseY4ikg85pwC9rvFNk';
