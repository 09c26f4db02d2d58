/// <reference types="vite/client" />
import { makeDocument } from '@/data/pdf'
import { sampleInvoice } from '../../../test/sampleInvoices'
import { sampleQuote, sampleQuotePaper } from '../../../test/sampleQuote'
import { askWorker } from '../askWorker'
import { onOpenPage } from '../openPage'
import { watchPauses } from '../watchPauses'

const lines = (count: number) =>
  Array.from({ length: count }, (_, index) => ({
    id: `${index}`,
    description: `Shooting day ${index}\nas agreed on the phone`,
    quantity: 1.5,
    unit: 'day',
    unitPrice: 480.5,
    taxRate: index % 3 ? 19 : 7,
  }))
const globalDiscount = { type: 'percent', value: 3 } as const

const papers = {
  invoice: sampleInvoice({ lineItems: lines(500), globalDiscount }),
  quote: sampleQuotePaper(sampleQuote({ lineItems: lines(300), globalDiscount })),
}

const wholeExport = (kind: keyof typeof papers) =>
  onOpenPage(kind, async () => {
    const watch = watchPauses()
    const start = performance.now()
    await makeDocument(kind, 'en', papers[kind])
    return { duration: performance.now() - start, pause: watch.stop() }
  })

async function generatorAlone(kind: keyof typeof papers): Promise<number> {
  const worker = new Worker(new URL('./generatorAlone.worker.ts', import.meta.url), { type: 'module' })
  return askWorker(worker, { kind, data: papers[kind] })
}

Object.assign(window, { wholeExport, generatorAlone })
