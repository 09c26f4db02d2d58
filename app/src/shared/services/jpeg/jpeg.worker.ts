import { type JpegLimits, pictureToJpeg } from './drawPicture'

export interface JpegRequest {
  image: Blob
  limits: JpegLimits
}

/** Answers null for what this browser's workers can't read or write. */
self.onmessage = ({ data: { image, limits } }: MessageEvent<JpegRequest>) =>
  void createImageBitmap(image)
    .then((picture) => pictureToJpeg(picture, limits))
    .then(
      (jpeg) => self.postMessage(jpeg),
      () => self.postMessage(null),
    )
