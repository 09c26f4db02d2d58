import { expect, it } from 'vitest'
import type { UsageFigures } from '@/data/analytics/services/adminAnalyticsService'
import { usageLists } from './usageLists'

it('names each tool as its page does, where only the code has the words', () => {
  const paths = [
    'tools/dof-simulator',
    'pdf-tools/workflow-editor',
    'pdf-tools/merge-pdf',
    'tools/of-a-newer-version',
  ]
  const figures = {
    cameraPackages: [],
    customDevices: [],
    autoGearRules: [],
    rentalHouses: [],
    tools: paths.map((tool) => ({ tool, count: 1 })),
  } as unknown as UsageFigures
  const labels = usageLists(figures, (_key, text = '') => text).flatMap(({ items }) =>
    items.map(({ label }) => label),
  )
  expect(labels).toEqual(['Depth of Field', 'PDF Workflows', 'Merge PDF', 'of-a-newer-version'])
})
