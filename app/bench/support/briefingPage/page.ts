/// <reference types="vite/client" />
import { addressBookOf } from '@/data/contacts'
import deviceCatalog from '@/data/devices/deviceDatabase'
import { makeDocument } from '@/data/pdf'
import { collectBriefing } from '@/data/pdf/briefing/collectBriefing'
import { sampleProject } from '../../../test/sampleState'
import { askWorker } from '../askWorker'
import { onOpenPage } from '../openPage'
import { watchPauses } from '../watchPauses'

const sample = sampleProject()
const [first, second, third] = sample.settings?.cameraPackages ?? []
/**
 * The first package is used twice, so id and letterIndex come from the place: the fourth becomes
 * package-3. A package missing from the sample is dropped, and wholeExport then fails on its count
 * of four diagrams.
 */
const cameraPackages = [first, second, third, first].flatMap((entry, letterIndex) =>
  entry ? { ...entry, id: `package-${letterIndex}`, letterIndex } : [],
)
const project = { ...sample, settings: { ...sample.settings, cameraPackages } }

const collect = () =>
  collectBriefing(project, {
    deviceCatalog,
    deviceLibrary: [],
    contacts: addressBookOf([]),
    rentalHouses: [],
    focusMonitorOf: () => '',
  })

const wholeExport = () =>
  onOpenPage('briefing', async () => {
    // The watch and the clock start before collecting, so both figures cover gathering the data as
    // well as making the document.
    const watch = watchPauses()
    const start = performance.now()
    const data = await collect()
    if (data.packages.filter(({ diagram }) => diagram).length !== 4) throw new Error('A diagram is missing')
    await makeDocument('briefing', 'en', data)
    return { duration: performance.now() - start, pause: watch.stop() }
  })

async function generatorAlone(): Promise<number> {
  const worker = new Worker(new URL('./generatorAlone.worker.ts', import.meta.url), { type: 'module' })
  // The data is collected on this page, and askWorker ends the worker after its one answer, so
  // each call needs a new one.
  return askWorker(worker, await collect())
}

Object.assign(window, { wholeExport, generatorAlone })
