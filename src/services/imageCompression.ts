/** Pictures are made smaller on the device, before they are uploaded or worked with. */

export { type CompressedImage, compressUploadImage } from './imageCompression/forEditing';
export { compressImage } from './imageCompression/forUpload';
