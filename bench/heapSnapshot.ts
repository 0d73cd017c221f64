import type { CDPSession } from 'playwright-core';

/** The snapshot stores its nodes in one flat array, in which each node takes up one number for each field. */
interface HeapSnapshot {
  snapshot: { meta: { node_fields: string[]; node_types: [typeNames: string[]] } };
  nodes: number[];
}

async function takeSnapshot(devtools: CDPSession): Promise<HeapSnapshot> {
  const chunks: string[] = [];
  const collect = ({ chunk }: { chunk: string }) => chunks.push(chunk);
  devtools.on('HeapProfiler.addHeapSnapshotChunk', collect);
  await devtools.send('HeapProfiler.takeHeapSnapshot');
  devtools.off('HeapProfiler.addHeapSnapshotChunk', collect);
  return JSON.parse(chunks.join(''));
}

/** The part of the heap that V8 allocates itself: bytecode, machine code and type feedback. */
export async function compiledCodeKb(devtools: CDPSession): Promise<number> {
  const { snapshot, nodes } = await takeSnapshot(devtools);
  const { node_fields: fields, node_types: types } = snapshot.meta;
  const [typeField, sizeField] = [fields.indexOf('type'), fields.indexOf('self_size')];
  const codeType = types[0].indexOf('code');

  let bytes = 0;
  for (let node = 0; node < nodes.length; node += fields.length)
    if (nodes[node + typeField] === codeType) bytes += nodes[node + sizeField]!;
  return bytes / 1024;
}
