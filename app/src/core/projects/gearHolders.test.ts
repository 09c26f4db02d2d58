/*
 * Edits a template's gear through its holder with the same row helpers that projects use. One test
 * steps back through the template's history while a project stands by untouched; the other merges
 * two diverging versions of one template.
 */
import { expect, it } from 'vitest'
import { mergeVersions } from '@/data/changes'
import { addRows, changeRows, removeRows } from '@/data/projects'
import { type ProjectTemplate, templates } from '@/data/records/templates'
import type { Project } from '@/types'
import { addRecord, getRecord, openHistory, undo } from '../records'
import { templateHolder } from './gearHolders'
import { createProject, findProject } from './index'
import { createFromTemplate } from './projectTemplates'

/**
 * The id equals the name, so the sets below can pick rows by the words that rowsOf prints.
 */
const row = (id: string, more = {}) => ({ id, name: id, quantity: 1, ...more })
const rowsOf = (record: Partial<Project> | undefined) =>
  record?.categories?.flatMap(({ items }) => items.map(({ name, quantity }) => `${quantity} ${name}`))

it('edits the gear of a template in steps of its own, and leaves the projects alone', () => {
  const { id } = addRecord(templates, { name: 'Interview' })
  const other = createProject({ name: 'Nordlicht' })
  openHistory(id)
  const gear = templateHolder(id)
  const list = { id: 'c', name: 'Camera', items: [] }
  gear.update((current) => ({ ...current, categories: [list] }), { actionDescription: 'Add category' })
  gear.update((current) => addRows(current, 'c', [row('Tripod')]), { actionDescription: 'Add item' })
  gear.update((current) => changeRows(current, new Set(['Tripod']), (item) => ({ ...item, quantity: 2 })))
  // A project made from the template gets the quantity of 2, and making it does not get in the way
  // of the undo that follows, which still takes back the template's last step.
  expect(rowsOf(createFromTemplate(getRecord(templates, id) as ProjectTemplate, {}))).toEqual(['2 Tripod'])
  undo()
  expect(rowsOf(gear.find())).toEqual(['1 Tripod'])
  expect(undo()?.description).toBe('Add item')
  expect(rowsOf(gear.find())).toEqual([])
  // Compares identity, not content: the other project must still be the very same object.
  expect(findProject(other.id)).toBe(other)
})

it('keeps every row that two devices write into one template', () => {
  const { id } = addRecord(templates, {
    name: 'Interview',
    categories: [{ id: 'c', name: 'Camera', items: [row('Body'), row('Tape'), row('Zoom')] }],
  })
  // Both sides start from these three rows at quantity 1. Body is raised to 2 by one side alone,
  // Tape is removed by one and untouched by the other, so it goes, and Zoom is raised by one and
  // removed by the other.
  const common = templateHolder(id).find() as Project
  const mine = addRows(
    changeRows(common, new Set(['Body', 'Zoom']), (item) => ({ ...item, quantity: 2 })),
    'c',
    [row('Mine')],
  )
  const theirs = addRows(removeRows(common, new Set(['Tape', 'Zoom'])).project, 'c', [row('Theirs')])
  const { record } = mergeVersions(templates, { common, mine, theirs })
  // What one of them removed and the other still works with stays.
  expect(rowsOf(record)?.toSorted()).toEqual(['1 Mine', '1 Theirs', '2 Body', '2 Zoom'])
})
