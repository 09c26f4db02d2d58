/*
 * Checks how templates are mined, searched and remembered, with a handful of made-up devices and a
 * localStorage kept in a Map. The module builds its templates once, so all cases share them.
 */
import { beforeEach, expect, it, vi } from 'vitest'
import type { LibraryItem } from '@/types'

const attribute = (name: string, value: unknown, displayName = '') => ({
  id: `attr-${name}`,
  name,
  displayName,
  type: 'number' as const,
  value,
  category: 'Power',
})
/**
 * One monitor in three has inputs and one camera in four has a power draw, which puts the shares
 * on either side of 0.3.
 */
const devices: LibraryItem[] = [
  ...['a', 'b', 'c'].map((id) => ({
    id,
    name: id,
    category: 'monitors',
    attributes: [
      attribute('powerDrawWatts', 9, 'Power Draw'),
      ...(id === 'a' ? [attribute('inputs', [{ type: 'SDI' }])] : []),
    ],
  })),
  ...[1, 2, 3, 4].map((number) => ({
    id: `${number}`,
    name: `${number}`,
    category: 'cameras',
    attributes: number === 1 ? [attribute('powerDrawWatts', 60)] : [],
  })),
]

// Vitest hoists this call, but devices is read only when loadStockDevices runs, after the import
// below.
vi.mock('./stockLibraryService', () => ({ loadStockDevices: async () => devices }))
const { buildAttributeTemplates, recentAttributeTemplates, rememberAttributeName, searchAttributeTemplates } =
  await import('./attributeTemplates')

beforeEach(() => {
  const values = new Map<string, string>()
  vi.stubGlobal('localStorage', {
    getItem: (key: string) => values.get(key) ?? null,
    setItem: (key: string, text: string) => void values.set(key, text),
  })
})

it('are typical where at least three in ten devices have the attribute', async () => {
  // The value of inputs is a list of objects, which leaves no example text.
  expect(await buildAttributeTemplates()).toMatchObject([
    { name: 'inputs', displayName: 'Inputs', typicalFor: ['monitors'], exampleValue: '' },
    { name: 'powerDrawWatts', displayName: 'Power Draw', typicalFor: ['monitors'], exampleValue: '9' },
  ])
})

// "power watts" begins two words of the name: 40 + 2 * 10 = 60, and 50 more for monitors, where
// the attribute is typical.
it.each([
  ['power watts', 'monitors', [['powerDrawWatts', 110]]],
  ['power watts', 'cameras', [['powerDrawWatts', 60]]],
  ['Power Draw', 'cameras', [['powerDrawWatts', 100]]],
  ['weight', 'monitors', []],
  [
    '',
    'cameras',
    [
      ['inputs', 0],
      ['powerDrawWatts', 0],
    ],
  ],
])('are found by "%s" for %s', async (query, category, found) => {
  const matches = await searchAttributeTemplates(query, category)
  expect(matches.map(({ template, matchScore }) => [template.name, matchScore])).toEqual(found)
})

it('come back in the order in which they were used last, also from an older version', async () => {
  const names = async () => (await recentAttributeTemplates()).map(({ name }) => name)
  // No device has "gone", so it finds no template and is left out.
  localStorage.setItem('rigsheet-ed-attr-recent-global-v1', '["inputs","gone"]')
  expect(await names()).toEqual(['inputs'])
  rememberAttributeName('powerDrawWatts')
  expect(await names()).toEqual(['powerDrawWatts', 'inputs'])
  // The broken text does no harm: the settings hold names by now, so the older key is not read.
  localStorage.setItem('rigsheet-ed-attr-recent-global-v1', '{')
  expect(await names()).toEqual(['powerDrawWatts', 'inputs'])
})
