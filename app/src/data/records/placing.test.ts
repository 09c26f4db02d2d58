import { expect, it } from 'vitest'
import { mergeVersions, uniteVersions } from '../changes'
import { recordKinds } from '.'

const step = (x: number, y: number) => ({
  nodes: [{ id: 'n', position: { x, y }, data: { toolSlug: 'merge' } }],
  edges: [],
})

it.each([
  [
    'floorPlanNodes',
    { x: 1, y: 1, rotation: 0 },
    { x: 90, y: 5, rotation: 10 },
    { x: 20, y: 70, rotation: 5 },
  ],
  ['moodboardItems', { x: 1, y: 1, width: 40 }, { x: 90, y: 5, width: 80 }, { x: 20, y: 70, width: 60 }],
  ['pdfWorkflows', step(1, 1), step(90, 5), step(20, 70)],
])('leaves a thing of %s where it was put last, and asks nobody', (key, was, earlier, later) => {
  const kind = recordKinds.get(key)
  const version = (fields: object, minute: number) => {
    const time = `2027-01-02T10:0${minute}:00.000Z`
    const record = {
      id: 'r',
      name: 'Night',
      label: 'Lamp',
      properties: {},
      ...fields,
      updated_at: time,
      updatedAt: time,
    }
    return kind?.read?.(record as never) ?? record
  }
  const common = version(was, 0)
  const one = version(earlier, 1)
  const other = version(later, 2)
  for (const [mine, theirs] of [
    [one, other],
    [other, one],
  ] as const) {
    expect(mergeVersions(kind, { common, mine, theirs })).toMatchObject({ record: other, refused: [] })
    let hasLost = false
    uniteVersions(kind, mine, theirs, mine === other, () => {
      hasLost = true
    })
    expect(hasLost).toBe(false)
  }
})
