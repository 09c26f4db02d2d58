import { type RentalDocumentKey, rentalTransactions } from '@/data/records/rentalTransactions'
import { imageStorageService, isLocalImage } from '@/shared/services/imageStorageService'
import { reportWarn } from '@/shared/services/logger'
import { pdfLoader } from '@/shared/services/pdfLoader'
import { getRecord } from '../records'
import { updateSubrental } from './subrentals'

/** Sharp in the panel on a good screen. */
const width = 180

async function pictureOf(file: Blob): Promise<Blob | null> {
  const pdfjs = await pdfLoader()
  const opened = await pdfjs.getDocument({ data: await file.arrayBuffer() }).promise
  try {
    const page = await opened.getPage(1)
    const viewport = page.getViewport({ scale: width / page.getViewport({ scale: 1 }).width })
    const canvas = document.createElement('canvas')
    canvas.width = Math.round(viewport.width)
    canvas.height = Math.round(viewport.height)
    await page.render({ canvas, viewport }).promise
    return await new Promise((resolve) => canvas.toBlob(resolve, 'image/webp', 0.8))
  } finally {
    void opened.destroy()
  }
}

/** Shows in the list that a document was made: its first page, or without a file the slot alone. */
export async function keepThumbnail(id: string, key: RentalDocumentKey | string, file?: Blob): Promise<void> {
  let picture = 'made'
  try {
    const image = file && (await pictureOf(file))
    if (image) picture = await imageStorageService.saveImage(image)
  } catch (error) {
    // The document itself is with the user; its slot shows the icon.
    reportWarn({ message: 'A document got no picture', error, source: 'keepThumbnail' })
  }
  const { documentThumbnails = {} } = getRecord(rentalTransactions, id) ?? {}
  const last = documentThumbnails[key]
  updateSubrental(id, { documentThumbnails: { ...documentThumbnails, [key]: picture } })
  if (isLocalImage(last)) await imageStorageService.deleteImage(last).catch(() => {}) // a few kilobytes
}
