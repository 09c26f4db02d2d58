import { regeneratePackageGear } from '../src/data/projects'
import { largeState, sampleProject } from '../test/sampleState'
import { type Figure, median } from './support/serve'

/** How long a gear list of 300 rows takes to follow the edit of one of its cameras; it does with every key. */
export async function run(): Promise<Figure[]> {
  const { default: deviceCatalog } = await import('../src/data/devices/deviceDatabase')
  const sample = sampleProject()
  const [first, ...others] = sample.settings?.cameraPackages ?? []
  const start = { ...sample, categories: largeState(1, 300).projects?.[0]?.categories ?? [] }
  let project = regeneratePackageGear({ project: start, deviceCatalog })
  const times = Array.from({ length: 50 }, (_, edit) => {
    const cameraPackages = [{ id: 'edited', ...first, monitor: `Screen ${edit}` }, ...others]
    const edited = { ...project, settings: { ...project.settings, cameraPackages } }
    const startedAt = performance.now()
    project = regeneratePackageGear({ project: edited, deviceCatalog })
    return performance.now() - startedAt
  })
  return [{ name: 'one camera edited beside 300 rows', value: median(times), unit: 'ms', target: 5 }]
}
