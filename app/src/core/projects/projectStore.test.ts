import { expect, it, vi } from 'vitest'
import type { Project } from '@/types'
import * as projects from './index'

const project = (): Project => ({
  id: 'p1',
  name: 'Nordlicht',
  temporaryGear: [],
  categories: [{ id: 'c1', name: 'Camera', items: [{ id: 'i1', name: 'Body', quantity: 1 }] }],
})

it('undoes just the fields that an edit changed, and redoes them', () => {
  projects.createProject(project())
  projects.openHistory('p1')
  projects.updateItem('p1', 'c1', 'i1', (item) => ({ ...item, quantity: 3 }), {
    actionDescription: 'Quantity',
  })
  projects.updateProject('p1', (current) => ({ ...current, client: 'Kranich' }), { skipHistory: true })

  expect(projects.undo()?.description).toBe('Quantity')
  expect(projects.findProject('p1')).toMatchObject({
    client: 'Kranich',
    categories: [{ items: [{ quantity: 1 }] }],
  })
  expect(projects.canUndo()).toBe(false)
  projects.redo()
  expect(projects.findProject('p1')?.categories[0]?.items[0]?.quantity).toBe(3)
})

it('makes one undo step of typing in one field, and two of typing in two', () => {
  vi.useFakeTimers()
  projects.createProject(project())
  projects.openHistory(null)
  projects.openHistory('p1')
  const type = (field: string, value: string) =>
    projects.updateItem('p1', 'c1', 'i1', (item) => ({ ...item, [field]: value }))
  type('notes', 's')
  type('notes', 'sp')
  type('details', 'x')
  vi.advanceTimersByTime(1500)
  type('details', 'xy')
  projects.undo()
  projects.undo()
  expect(projects.findProject('p1')?.categories[0]?.items[0]).toMatchObject({ notes: 'sp' })
  projects.undo()
  expect(projects.findProject('p1')?.categories[0]?.items[0]?.notes).toBeUndefined()
  expect(projects.canUndo()).toBe(false)
})
