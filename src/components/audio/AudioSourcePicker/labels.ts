/** The caller's texts: each tool names its audio sources in its own words. */
export interface AudioSourcePickerLabels {
  upload: string;
  uploading: string;
  library: string;
  formatHint: string;
  currentSource: string;
  modalTitle: string;
  close: string;
  empty: string;
  loading: string;
  uploadFailed: string;
  libraryFailed: string;
  compatible: string;
  incompatible: string;
}
