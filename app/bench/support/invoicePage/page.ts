/// <reference types="vite/client" />
import { makeDocument } from '@/data/pdf'
import { sampleInvoice } from '../../../test/sampleInvoices'
import { askWorker } from '../askWorker'
import { watchPauses } from '../watchPauses'

const data = sampleInvoice({
  lineItems: Array.from({ length: 500 }, (_, index) => ({
    id: `${index}`,
    description: `Shooting day ${index}\nas agreed on the phone`,
    quantity: 1.5,
    unit: 'day',
    unitPrice: 480.5,
    taxRate: index % 3 ? 19 : 7,
  })),
  globalDiscount: { type: 'percent', value: 3 },
})

async function wholeExport() {
  const watch = watchPauses()
  const start = performance.now()
  await makeDocument('invoice', 'en', data)
  return { duration: performance.now() - start, pause: watch.stop() }
}

async function generatorAlone(): Promise<number> {
  const worker = new Worker(new URL('./generatorAlone.worker.ts', import.meta.url), { type: 'module' })
  return askWorker(worker, data)
}

Object.assign(window, { wholeExport, generatorAlone })
