/**
 * The API key of visitors without a session. It gives access only to public data, and is the same on every
 * machine, so that any build works with any installation. It is compared as a string, since the key that
 * signed it was discarded.
 */
export const LOCAL_ANON_KEY =
  'eyJhbGciOiJIUzI1NiIsInR5cCI6IkpXVCJ9.eyJyb2xlIjoiYW5vbiIsImlzcyI6InZlc2Fyby1sb2NhbCIsImlhdCI6MTczNTY4OTYwMCwiZXhwIjo0MTAyNDQ0ODAwfQ.jrUqvE3QPl2V3u63tUTzPCAGiseY4ikg85pwC9rvFNk';
