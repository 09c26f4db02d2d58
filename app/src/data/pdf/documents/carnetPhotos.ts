import type { Content } from 'pdfmake/interfaces'
import { readBlobAsDataUrl } from '@/shared/utils/io/readBlobAsDataUrl'
import { paperDocument } from '../paper'
import type { PdfDocument } from '../pdfDocument'
import { pdfRuns } from '../pdfText'

export interface CarnetPhotosData {
  /** The name of the project or the sub-rental. */
  name: string
  photos: {
    /** The item's number in the general list. */
    idx: number
    name: string
    serial_display: string
    /** A JPEG. Handed over as text, a hundred of them would hold up the page. */
    photo?: Blob
  }[]
}

declare module '../pdfDocument' {
  interface PdfDocuments {
    carnetPhotos: CarnetPhotosData
  }
}

const perRow = 2
const photoSize: [number, number] = [246, 200]

/** Photos by which customs know an item again, under the numbers of the general list. */
const carnetPhotos: PdfDocument<CarnetPhotosData> = {
  build: async ({ name, photos }, paper) => {
    const pictures = await Promise.all(photos.map(({ photo }) => photo && readBlobAsDataUrl(photo)))
    const kind = paper.t('carnet.photos.title', 'Carnet photos')
    const cells = photos.map(
      ({ idx, name, serial_display }, place): Content => ({
        stack: [
          pictures[place] ? { image: pictures[place], fit: photoSize, margin: [0, 0, 0, 4] } : '',
          { text: [{ text: `${idx}  `, bold: true }, ...pdfRuns(name, { bold: true })] },
          serial_display
            ? { text: pdfRuns(`SN: ${serial_display}`), fontSize: 8, color: paper.colors.muted }
            : '',
        ],
      }),
    )
    const rows = Array.from(
      { length: Math.ceil(cells.length / perRow) },
      (_, row): Content => ({
        columns: Array.from({ length: perRow }, (_, column) => ({
          width: '*',
          stack: [cells[row * perRow + column] ?? ''],
        })),
        columnGap: 16,
        unbreakable: true,
        margin: [0, 0, 0, 16],
      }),
    )
    return paperDocument(paper, { kind, title: name || kind, content: rows })
  },
}
export default carnetPhotos
