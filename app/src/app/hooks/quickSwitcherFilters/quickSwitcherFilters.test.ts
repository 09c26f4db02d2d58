import { describe, expect, it } from 'vitest'
import type { Project } from '@/types'
import {
  createSearchBus,
  filterContacts,
  filterDeviceLibrary,
  filterProjectItems,
  filterProjects,
  getRecencyTimestamp,
} from '.'

const now = new Date().toISOString()
const project = (name: string, rest: object = {}) =>
  ({ id: name, name, categories: [], ...rest }) as unknown as Project
const names = (records: readonly { name?: string | undefined }[]) => records.map(({ name }) => name)

describe('filters', () => {
  it('put the better match first, then the newer one, then the alphabet', () => {
    const records = [
      project('Nord Film', { deletedAt: now }),
      project('Zebra', { client: 'Nord' }),
      project('Nord B'),
      project('Nord A'),
      project('Nord C', { lastEdited: now }),
      project('Other', { lastEdited: now }),
    ]
    expect(names(filterProjects(records, ['nord']))).toEqual(['Nord C', 'Nord A', 'Nord B', 'Zebra'])
    expect(names(filterProjects(records, ['nord'], 1))).toEqual(['Nord C'])
    expect(
      names(filterProjects(records, ['nord'], 1, { personalBoost: ({ id }) => (id === 'Zebra' ? 500 : 0) })),
    ).toEqual(['Zebra'])
    const many = Array.from({ length: 9 }, (_, index) => project(`Nord ${index}`))
    expect(filterProjects(many, ['nord'])).toHaveLength(8)
    expect(filterContacts(undefined, ['nord'])).toEqual([])
  })

  it('find rows also by their category and project, never without a name', () => {
    const items = [{ id: '1', name: 'Cable' }, { id: '2' }, { id: '3', name: 'Battery' }]
    const found = filterProjectItems([project('Ufer', { categories: [{ name: 'Power', items }] })], ['ufer'])
    expect(names(found.map(({ item }) => item))).toEqual(['Cable', 'Battery'])
  })

  it('find a device by what it is also called', () => {
    const devices = [
      { id: '1', name: 'Uniklemme', aliases: ['Super Clamp'] },
      { id: '2', name: 'Tripod', aliases: [] },
    ]
    expect(names(filterDeviceLibrary(devices, ['clamp']))).toEqual(['Uniklemme'])
  })
})

it('reads when a record was changed from the fields of its kind', () => {
  const record = { updatedAt: 'b', updated_at: 'a', start_date: 'c' }
  expect(getRecencyTimestamp('project', record)).toBe('b')
  expect(getRecencyTimestamp('contact', record)).toBe('a')
  expect(getRecencyTimestamp('timeline', { start_date: 'c' })).toBe('c')
  expect(getRecencyTimestamp('constructor', record)).toBe('b')
  expect(getRecencyTimestamp('contact', null)).toBeNull()
})

describe('search bus', () => {
  const t = (_: string, english: string) => english
  const source = (id: string, rest: object = {}) => ({
    id,
    sectionType: 'test',
    sectionLabel: () => id,
    run: () => ['result'],
    ...rest,
  })

  it('answers sections in their order, without sources that fail, find nothing or are hidden', () => {
    const bus = createSearchBus<{ t: typeof t }, string>()
    const fail = () => {
      throw new Error('broken')
    }
    bus.register(source('second', { priority: 5 }))
    bus.register(source('third', { priority: 5 }))
    bus.register(source('first'))
    bus.register(source('failing', { run: fail }))
    bus.register(source('empty', { run: () => [] }))
    bus.register(source('hidden', { visibleWhen: () => false }))
    expect(bus.query({ t }).map(({ label }) => label)).toEqual(['first', 'second', 'third'])
    expect(bus.query(null)).toEqual([])
  })

  it.each([
    [null, 'source must be an object'],
    [{ ...source('a'), sectionLabel: undefined }, 'source missing required field "sectionLabel"'],
    [{ ...source('a'), run: 'x' }, 'source.run must be a function'],
    [source('known'), 'duplicate source id "known"'],
  ])('refuses %j', (wrong, message) => {
    const bus = createSearchBus<{ t: typeof t }, string>()
    bus.register(source('known'))
    expect(() => bus.register(wrong as never)).toThrow(`searchBus.register: ${message}`)
    expect(bus.sources()).toHaveLength(1)
  })
})
