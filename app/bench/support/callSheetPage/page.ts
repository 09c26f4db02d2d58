/// <reference types="vite/client" />
import { buildCallSheetSnapshot, collectCallSheetDay } from '@/data/call-sheets'
import { emptyDayPlan } from '@/data/call-sheets/testing/emptyDayPlan'
import { makeDocument, type PdfDocuments } from '@/data/pdf'
import { renderSketchToDataUrl } from '@/shared/components/places/renderSketchToDataUrl'
import { imageStorageService } from '@/shared/services/imageStorageService'
import type { Project } from '@/types'
import { sampleProject } from '../../../test/sampleState'
import { askWorker } from '../askWorker'
import { onOpenPage } from '../openPage'
import { watchPauses } from '../watchPauses'

/**
 * The only shooting day of the project below, and the day for which the snapshot and the sheet are
 * made.
 */
const date = '2027-03-01'
const crew = Array.from({ length: 60 }, (_, index) => ({
  id: `crew-${index}`,
  name: `Crew Member ${index}`,
  role: ['Gaffer', '1st AC', 'Script', 'Make-up', 'Driver'][index % 5],
  phone: `+49 171 ${1000 + index}`,
}))

/** A picture as detailed as a photo of a place. */
async function takePicture(): Promise<string> {
  const canvas = new OffscreenCanvas(1000, 750)
  const context = canvas.getContext('2d') as OffscreenCanvasRenderingContext2D
  // The same 4,000 rectangles on each run, so that results can be compared. Number 10 gets hue 470
  // % 360 = 110 and lightness 40%, at x 310 and y 710.
  for (let count = 0; count < 4000; count++) {
    context.fillStyle = `hsl(${(count * 47) % 360} 40% ${30 + (count % 50)}%)`
    context.fillRect((count * 131) % 1000, (count * 71) % 750, 60, 40)
  }
  return imageStorageService.saveImage(await canvas.convertToBlob({ type: 'image/webp' }))
}

/**
 * Unset until prepare() has finished, so that has to be awaited before either export.
 */
let project: Project
async function prepare() {
  const image = await takePicture()
  const annotations = [{ id: 'pin', type: 'pin' as const, x: 300, y: 200, label: 'Parking' }]
  project = {
    ...sampleProject(),
    crew,
    shootSchedule: {
      prepPeriods: [],
      shootingPeriods: [{ id: 's', start: date, end: date }],
      returnDays: [],
    },
    productionHub: {
      shootLocations: [
        { id: 'slip', name: 'Old slipway', address: 'Deich 4', sketch: { image, annotations } },
      ],
    },
  }
}

async function collect(): Promise<PdfDocuments['callSheet']> {
  const sketch = project.productionHub?.shootLocations?.[0]?.sketch
  // Drawn ahead of time, because sketchOf below hands back a finished picture rather than a
  // promise.
  const picture = await renderSketchToDataUrl(sketch)
  // Without the picture the document would be lighter and the figure too good.
  if (!picture) throw new Error('The sketch is missing')
  const snapshot = buildCallSheetSnapshot({
    project,
    dateStr: date,
    projectCrew: crew,
    temporaryCrew: [],
    getRequiredCastForDate: () => [],
  })
  const sheet = { id: 'sheet', date, schedule: { crewCall: '07:00' }, snapshot }
  const equipment = { totalWeight: 400, unweighedUnits: 0, totalUnits: 40, totalPower: 300 }
  const day = collectCallSheetDay(
    { project, sheet, crew, dayPlan: emptyDayPlan, equipment, sketchOf: () => picture },
    date,
    snapshot,
  )
  return { days: [day], hasWeather: true }
}

const wholeExport = () =>
  onOpenPage('callSheet', async () => {
    await collect() // The page shows the paper beside its form.
    const watch = watchPauses()
    const start = performance.now()
    // collect() runs a second time as an argument, inside the clock, so the duration holds
    // gathering and making together.
    await makeDocument('callSheet', 'en', await collect())
    return { duration: performance.now() - start, pause: watch.stop() }
  })

async function generatorAlone(): Promise<number> {
  const worker = new Worker(new URL('./generatorAlone.worker.ts', import.meta.url), { type: 'module' })
  // The number comes from the worker's own clock, which starts once definition and generator are
  // ready. Collecting here and starting the worker are not in it.
  return askWorker(worker, await collect())
}

// Calls evaluated in the page can reach only globals, and a module's own names are none.
Object.assign(window, { prepare, wholeExport, generatorAlone })
