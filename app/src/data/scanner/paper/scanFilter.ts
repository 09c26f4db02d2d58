import type { Mat } from '@techstark/opencv-js'
import type { Cv } from './detectPaperQuad'
import { withMats } from './withMats'

/** "auto" whitens the paper and keeps colours; "color" leaves a photo as it is. */
export type ScanFilter = 'auto' | 'color' | 'grayscale' | 'bw' | 'whiteboard'

/** Shadows are told from letters in a copy so many times smaller. */
const shadowScale = 8

/** Takes shadows away: each spot is seen against the paper around it. */
export function evenOut(cv: Cv, channel: Mat): void {
  withMats((keep) => {
    const paper = keep(new cv.Mat())
    const small = new cv.Size(Math.ceil(channel.cols / shadowScale), Math.ceil(channel.rows / shadowScale))
    cv.resize(channel, paper, small, 0, 0, cv.INTER_AREA)
    cv.dilate(paper, paper, keep(cv.getStructuringElement(cv.MORPH_RECT, new cv.Size(5, 5))))
    cv.medianBlur(paper, paper, 5)
    cv.resize(paper, paper, new cv.Size(channel.cols, channel.rows), 0, 0, cv.INTER_LINEAR)
    cv.divide(channel, paper, channel, 255)
  })
}

/** Changes a picture (RGBA) in place. */
export function applyScanFilter(cv: Cv, image: Mat, filter: ScanFilter): void {
  if (filter === 'color') return
  withMats((keep) => {
    if (filter === 'grayscale' || filter === 'bw') {
      const grey = keep(new cv.Mat())
      cv.cvtColor(image, grey, cv.COLOR_RGBA2GRAY)
      if (filter === 'bw') {
        evenOut(cv, grey)
        cv.threshold(grey, grey, 0, 255, cv.THRESH_BINARY + cv.THRESH_OTSU)
      }
      cv.cvtColor(grey, image, cv.COLOR_GRAY2RGBA)
      return
    }
    const channels = keep(new cv.MatVector())
    cv.split(image, channels)
    for (const index of [0, 1, 2]) {
      const channel = keep(channels.get(index))
      evenOut(cv, channel)
      // Pens on a board are pale.
      if (filter === 'whiteboard') channel.convertTo(channel, -1, 1.6, -0.6 * 255)
      channels.set(index, channel)
    }
    cv.merge(channels, image)
  })
}
