const labels = new Map([
  ['kling-3.0-turbo', 'Kling 3.0 Turbo'],
  ['kling-3.0-omni', 'Kling 3.0 Omni'],
  ['kling-o1', 'Kling O1'],
  ['o1', 'Kling O1'],
  ['kling-3.0', 'Kling 3.0'],
  ['minimax-h3', 'MiniMax H3'],
  ['minimax-h3-max', 'MiniMax H3 Max'],
  ['viduq3-pro', 'Vidu Q3 Pro'],
  ['viduq3-turbo', 'Vidu Q3 Turbo'],
  ['viduq3-pro-fast', 'Vidu Q3 Pro Fast'],
  ['viduq3', 'Vidu Q3 Pro (Reference)'],
  ['viduq3-mix', 'Vidu Q3 Mix'],
]);

/** The name of a video model that is shown to users. Models that they can't choose share a general name. */
export const publicVideoModelLabel = (modelId: unknown): string =>
  labels.get(
    String(modelId ?? '')
      .trim()
      .toLowerCase(),
  ) ?? 'Video Model';
