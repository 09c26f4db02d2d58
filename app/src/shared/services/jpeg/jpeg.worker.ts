import { pictureToJpeg } from './drawPicture'

export interface JpegRequest {
  image: Blob
  maxEdge: number
}

/** Answers null for what this browser's workers can't read or write. */
self.onmessage = ({ data: { image, maxEdge } }: MessageEvent<JpegRequest>) =>
  void createImageBitmap(image)
    .then((picture) => pictureToJpeg(picture, maxEdge))
    .then(
      (jpeg) => self.postMessage(jpeg),
      () => self.postMessage(null),
    )
