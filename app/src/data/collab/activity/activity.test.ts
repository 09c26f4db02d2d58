import { expect, it, vi } from 'vitest'
import { needBackendClient } from '@/data/backendClient'
import type { Category, Project } from '@/types'
import { sideEffects } from '../sideEffects'
import { diffCategoryActivity, diffItemActivity } from './activityDiffs'
import { editsOf } from './editHistoryService'
import { diffFieldActivity } from './fieldEdits'
import { maskedValue, redactSensitiveFields } from './redactSensitiveFields'

vi.mock('@/data/backendClient', () => ({ loadBackendClient: vi.fn(), needBackendClient: vi.fn() }))

const category = (id: string, name: string, ...items: object[]) => ({ id, name, items }) as Category

it('tells what became of categories and items', () => {
  const before = [category('a', 'Camera', { id: '1', name: 'Tripod', quantity: 1 }), category('b', 'Grip')]
  const after = [category('a', '', { id: '1', name: 'Tripod', quantity: 2 }, { id: '2', name: 'Head' })]
  expect(diffCategoryActivity(before, after)).toMatchObject([
    { action: 'category_delete', targetLabel: 'Grip' },
    { action: 'category_rename', targetLabel: 'Camera', details: { from: 'Camera', to: '' } },
  ])
  expect(diffItemActivity(before, after)).toMatchObject([
    { action: 'item_add', targetLabel: 'Head' },
    { action: 'item_edit', details: { fields: [{ name: 'quantity', from: 1, to: 2 }] } },
  ])
})

it('lets no price and no contact data out, however deep they stand', () => {
  const fields = [
    { name: 'price', from: 777, to: 778 },
    { name: 'providerAssignments', from: [{ id: 'x', customRate: 779 }], to: [] },
  ]
  const copy = redactSensitiveFields({
    fields,
    person: { email: '777@example.org' },
    change: { field: 'dayRate', from: 777 },
  })
  expect(JSON.stringify(copy)).not.toMatch(/77\d/)
  expect(copy).toMatchObject({ fields: [{ name: 'price', to: maskedValue }, { from: [{ id: 'x' }] }] })
})

it('tells who was added, what was edited outside the gear list, and keeps what stood there', () => {
  const before = {
    notes: '',
    shootSchedule: { prepPeriods: [], shootingPeriods: [{ id: 's', start: '2026-02-02', end: '' }] },
    crew: [{ id: 't', name: 'Tilda', phone: '0171', dayRate: 500 }],
    settings: { cameraPackages: [{ id: 'a', label: 'A Cam', battery: 'V-Mount', fizMotors: [] }] },
    sortOrder: 1,
  } as unknown as Project
  const after = {
    ...before,
    client: 'Fjordlys',
    shootSchedule: { prepPeriods: [], shootingPeriods: [{ id: 's', start: '2026-02-03', end: '' }] },
    crew: [
      { id: 't', name: 'Tilda', phone: '0172', dayRate: 600 },
      { id: 'i', name: 'Ivo' },
    ],
    settings: { cameraPackages: [{ id: 'a', label: 'A Cam', battery: 'B-Mount' }] },
    sortOrder: 2,
  } as unknown as Project
  const entries = diffFieldActivity(before, after)
  expect(
    entries.map(({ action, targetType, targetLabel }) => `${action} ${targetType} ${targetLabel}`),
  ).toEqual([
    'field_edit client ',
    'field_edit shootingPeriods 2026-02-03',
    'field_edit cameraPackages A Cam',
    'field_edit crew Tilda',
    'row_add crew Ivo',
  ])
  const edits = editsOf('p', entries).map(({ field_path, old_value, new_value }) => [
    field_path,
    old_value,
    new_value,
  ])
  expect(edits).toEqual([
    ['client', undefined, 'Fjordlys'],
    ['shootSchedule.shootingPeriods.s.start', '2026-02-02', '2026-02-03'],
    ['settings.cameraPackages.a.battery', 'V-Mount', 'B-Mount'],
    ['crew.t.phone', maskedValue, maskedValue],
    ['crew.t.dayRate', maskedValue, maskedValue],
  ])
  expect(diffFieldActivity(after, after)).toEqual([])
})

it('sends entries again only where that can help, and asks a project that refused one no more', async () => {
  vi.spyOn(console, 'warn').mockReturnValue()
  const insert = vi.fn(async (_rows: object[]): Promise<{ error: object | null }> => ({ error: null }))
  vi.mocked(needBackendClient).mockResolvedValue({ from: () => ({ insert }) } as never)
  const send = (projectId: string, editedAt = Date.now(), rows: object[] = [{}]) =>
    sideEffects['project-activity']?.(
      { projectId, table: 'project_activity_log', rows, editedAt },
      { clientToken: '', attempt: 1 },
    )
  await send('a', Date.now() - 3_600_000)
  expect(insert).toHaveBeenLastCalledWith([{ details: { minutesBefore: 60 } }])
  // The log refuses halves of characters, as where a long text was cut.
  await send('a', Date.now(), [{ details: { to: `Night ${'🎬'.slice(0, 1)}…` } }])
  expect(insert).toHaveBeenLastCalledWith([{ details: { to: 'Night …' } }])
  insert.mockClear()
  insert.mockResolvedValue({ error: { code: '', message: 'Failed to fetch' } })
  await expect(send('a')).rejects.toThrow('Failed to fetch')
  insert.mockResolvedValue({ error: { code: '42501', message: 'no' } })
  await send('a')
  await send('a')
  expect(insert).toHaveBeenCalledTimes(2)
  insert.mockResolvedValue({ error: null })
  await send('b')
  expect(insert).toHaveBeenCalledTimes(3)
})
