/** Saving files on the phone, the mirrors that downloads come from, and files that ship with the app. */
export { getPreferredDownloadDomain, rewriteDownloadHost } from './deviceFiles/downloadMirror';
export { fetchPublicJson, loadPublicImage, publicAssetCandidates } from './deviceFiles/publicAssets';
export { saveBlobToDevice, saveUrlToDevice } from './deviceFiles/save';
