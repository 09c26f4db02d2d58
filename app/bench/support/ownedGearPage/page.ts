/// <reference types="vite/client" />
import { makeDocument, type PdfDocuments } from '@/data/pdf'
import { askWorker } from '../askWorker'

const list: PdfDocuments['ownedGearList'] = {
  currency: '€',
  categories: Array.from({ length: 10 }, (_, category) => ({
    title: `Category ${category}`,
    items: Array.from({ length: 100 }, (__, index) => ({
      name: `Velden ${category}${index}`,
      brand: 'Velden',
      units: 1 + (index % 4),
      serials: [`SN-${category}-${index}`],
      bought: ['2024-03-12'],
      condition: 'Good',
      value: 4200,
    })),
  })),
}

async function wholeExport(): Promise<number> {
  const start = performance.now()
  await makeDocument('ownedGearList', 'en', list)
  return performance.now() - start
}

const generatorAlone = (): Promise<number> =>
  askWorker(new Worker(new URL('./generatorAlone.worker.ts', import.meta.url), { type: 'module' }), list)

Object.assign(window, { wholeExport, generatorAlone })
