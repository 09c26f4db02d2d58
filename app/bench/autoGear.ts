import { generateGear, getFactoryRules, normalizeRules } from '../src/data/auto-gear'
import { largeState, sampleProject } from '../test/sampleState'
import { type Figure, median } from './support/serve'

/** Rules as a busy assistant may have them: the ten of the start, and ninety that ask for cameras and scenarios. */
const manyRules = () =>
  normalizeRules([
    ...getFactoryRules(),
    ...Array.from({ length: 90 }, (_, index) => ({
      id: `own-${index}`,
      triggers: [
        { type: 'scenario', values: [index % 2 ? 'Outdoor' : 'Studio'] },
        { type: 'camera', matchMode: 'present', logicOperator: 'or' },
      ],
      items: [
        { name: `Item ${index}`, qty: 2, category: 'Rigging', perCamera: {} },
        { name: `Spare ${index}`, qty: 1, category: 'Consumables' },
      ],
    })),
  ])

/** How long the rules take on a project of four cameras and 300 rows. */
export async function run(): Promise<Figure[]> {
  const { default: deviceCatalog } = await import('../src/data/devices/deviceDatabase')
  const sample = sampleProject()
  const cameraPackages = sample.settings?.cameraPackages ?? []
  const project = {
    ...sample,
    categories: largeState(1, 300).projects?.[0]?.categories ?? [],
    settings: { cameraPackages: [...cameraPackages, { ...cameraPackages[0], id: 'fourth', letterIndex: 3 }] },
  }
  const rules = manyRules()
  const times = Array.from({ length: 30 }, () => {
    const start = performance.now()
    generateGear({ project, rules, deviceCatalog })
    return performance.now() - start
  })
  return [
    { name: '100 rules for 4 cameras and 300 rows', value: median(times), unit: 'ms', target: 20 },
    { name: 'the first time', value: times[0] ?? 0, unit: 'ms' },
  ]
}
