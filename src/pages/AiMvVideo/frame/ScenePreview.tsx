import { sceneImageItems } from '../store/sceneImages';
import { useCells, useWorkspace } from '../store/useWorkspace';
import { OriginalImageViewer } from './OriginalImageViewer';

export function ScenePreview() {
  const workspace = useWorkspace();
  const { scenePreviewId, scenePlan, sceneAssetCandidates } = useCells(
    'scenePreviewId',
    'scenePlan',
    'sceneAssetCandidates',
  );
  const item = sceneImageItems(scenePlan, sceneAssetCandidates).find(({ id }) => id === scenePreviewId);
  return item ? (
    <OriginalImageViewer item={item} onClose={() => workspace.set({ scenePreviewId: '' })} />
  ) : null;
}
