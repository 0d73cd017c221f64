import { registerPlugin } from '../bridge';

/** The phone's public collections that files can be put into. */
export type DeviceCollection = 'downloads' | 'music' | 'pictures';

export interface SavedFile {
  saved: boolean;
  /** Where the file is, as a text for the user. */
  location: string;
}

interface FileSavePlugin {
  save(file: {
    fileName: string;
    mimeType: string;
    collection: DeviceCollection;
    /** The whole file. */
    base64: string;
  }): Promise<SavedFile>;
  /** The phone downloads the file itself. */
  saveFromUrl(file: {
    url: string;
    fileName: string;
    mimeType: string;
    collection: DeviceCollection;
  }): Promise<SavedFile>;
}

export const VesaroFileSave = registerPlugin<FileSavePlugin>('VesaroFileSave');
