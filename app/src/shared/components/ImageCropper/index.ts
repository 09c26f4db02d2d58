export { ImageCropper } from './ImageCropper'
