import { type RentalTransaction, rentalTransactions } from '@/data/records/rentalTransactions'
import { documentMark } from '@/data/rental'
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

/**
 * Notes that a document was made of the sub-rental as it was then: with its first page, or without a file by the slot alone.
 * The key is a `RentalDocumentKey`, or "deliveryNote:" with the id of a partial note.
 */
export async function keepThumbnail(printed: RentalTransaction, key: string, file?: Blob): Promise<void> {
  const { id } = printed
  let picture = 'made'
  try {
    const image = file && (await pictureOf(file))
    if (image) picture = await imageStorageService.saveImage(image)
  } catch (error) {
    // The document itself is with the user; its slot shows the icon.
    reportWarn({ message: 'A document got no picture', error, source: 'keepThumbnail' })
  }
  const { documentThumbnails = {}, documentMarks = {} } = getRecord(rentalTransactions, id) ?? {}
  updateSubrental(id, {
    documentThumbnails: { ...documentThumbnails, [key]: picture },
    documentMarks: { ...documentMarks, [key]: documentMark(printed, key) },
  })
  await deletePicture(documentThumbnails[key])
}

const deletePicture = async (picture: string | undefined): Promise<void> => {
  if (isLocalImage(picture)) await imageStorageService.deleteImage(picture).catch(() => {}) // a few kilobytes
}

/** Empties the slot of a document that no longer holds. */
export async function dropThumbnail(id: string, key: string): Promise<void> {
  const { documentThumbnails = {}, documentMarks = {} } = getRecord(rentalTransactions, id) ?? {}
  const { [key]: picture, ...pictures } = documentThumbnails
  const { [key]: _, ...marks } = documentMarks
  updateSubrental(id, { documentThumbnails: pictures, documentMarks: marks })
  await deletePicture(picture)
}
