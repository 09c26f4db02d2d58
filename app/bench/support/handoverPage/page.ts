/// <reference types="vite/client" />
import { makeDocument, type PdfDocuments } from '@/data/pdf'
import type { ScratchSheetVersion } from '@/data/records/ownedGear'
import { compressImageToWebp, convertToJpeg } from '@/shared/services/imageProcessor'
import { readBlobAsDataUrl } from '@/shared/utils/io/readBlobAsDataUrl'
import { askWorker } from '../askWorker'
import { onOpenPage } from '../openPage'
import { watchPauses } from '../watchPauses'

const many = <Entry>(length: number, make: (index: number) => Entry) =>
  Array.from({ length }, (_, index) => make(index))
const times = { at: '2026-10-24T08:00', place: 'Große Elbstraße 145' }

const version = {
  id: 'v',
  createdAt: '2026-10-01T08:00:00Z',
  createdBy: 'ida',
  purpose: 'baseline',
  status: 'approved',
  markers: many(6, (index) => ({
    id: `${index}`,
    x: 20 + index * 30,
    y: 60,
    part: 'front',
    note: 'Scratch, 4 mm',
    layer: 'baseline',
  })),
  signatures: { ac: null, manager: null, renter: null },
} as unknown as ScratchSheetVersion

const handoverNote: PdfDocuments['handoverNote'] = {
  kind: 'delivery',
  isPartial: false,
  name: 'Kaltes Ufer',
  reference: 'K-7',
  day: '2026-10-24',
  renter: { name: 'Fjordlys Film', lines: ['Große Elbstraße 145'] },
  owner: { name: 'Ida Brandt', lines: [] },
  pickup: times,
  return: times,
  period: { start: '2026-10-24', end: '2026-10-26' },
  groups: [
    {
      id: 'c',
      name: 'Camera',
      notes: '',
      isUncategorized: false,
      items: many(150, (index) => ({
        name: `Monitor ${index}`,
        quantity: 2,
        serials: [`SK-${index}`, `SK-${index}b`],
        parts: [{ name: 'Sun hood', quantity: 1 }],
        isChecked: true,
        issues: [],
        note: '',
      })),
    },
  ],
  remarks: '',
  signatures: [],
  scans: [],
  sheets: many(20, (index) => ({ name: `Velden ${index}`, diagram: 'lens', mount: 'PL', version })),
}

/** A photo as a phone takes it. */
async function takePhoto(seed: number): Promise<Blob> {
  const canvas = new OffscreenCanvas(1920, 1440)
  const context = canvas.getContext('2d') as OffscreenCanvasRenderingContext2D
  for (let spot = 0; spot < 3000; spot++) {
    context.fillStyle = `hsl(${(spot * seed * 37) % 360} 40% ${30 + (spot % 40)}%)`
    context.fillRect((spot * 97 * seed) % 1920, (spot * 61) % 1440, 90, 70)
  }
  return compressImageToWebp(await canvas.convertToBlob({ type: 'image/png' }))
}
const photos = Promise.all(many(10, (index) => takePhoto(index + 1)))

/** The page of a report prepares its photos as soon as it shows them. */
const prepared = photos.then((taken) =>
  Promise.all(
    taken.map(async (photo) => ({
      image: await readBlobAsDataUrl(await convertToJpeg(photo, 1000)),
      hash: 'sha256:00',
    })),
  ),
)

const readPhotos = async (): Promise<PdfDocuments['damageReport']> => ({
  project: 'Kaltes Ufer',
  rental: '',
  date: '2026-10-24T08:00:00Z',
  location: 'Kiel',
  kind: 'Damaged',
  severity: 'Minor',
  description: 'It fell.',
  policeNumber: '',
  cost: 400,
  currency: 'EUR',
  responsible: [],
  witnesses: [],
  items: [],
  photos: await prepared,
})

const dataOf = async (kind: 'handoverNote' | 'damageReport') =>
  kind === 'handoverNote' ? handoverNote : readPhotos()

const wholeExport = (kind: 'handoverNote' | 'damageReport') =>
  onOpenPage(kind, async () => {
    await prepared
    const watch = watchPauses()
    const start = performance.now()
    await makeDocument(kind, 'en', (await dataOf(kind)) as never)
    return { duration: performance.now() - start, pause: watch.stop() }
  })

async function generatorAlone(kind: 'handoverNote' | 'damageReport'): Promise<number> {
  const worker = new Worker(new URL('./generatorAlone.worker.ts', import.meta.url), { type: 'module' })
  return askWorker(worker, { kind, data: await dataOf(kind) })
}

Object.assign(window, { wholeExport, generatorAlone })
