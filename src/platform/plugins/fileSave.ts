import { registerPlugin } from '../bridge';

/** The phone's public collections that files can be put into. */
export type DeviceCollection = 'downloads' | 'music' | 'pictures';

export interface SavedFile {
  saved: boolean;
  /** Tells the user where the file is. */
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
  /** The phone fetches the file itself. */
  saveFromUrl(file: {
    url: string;
    fileName: string;
    mimeType: string;
    collection: DeviceCollection;
  }): Promise<SavedFile>;
}

export const VesaroFileSave = registerPlugin<FileSavePlugin>('VesaroFileSave');
