import { beforeEach, expect, it } from 'vitest'
import { createEmptyState } from '@/data/createEmptyState'
import { timesheetProjects } from '@/data/records/timesheetProjects'
import { addContact } from '../contacts'
import { createProject, updateProject } from '../projects'
import { addRecord, getRecord } from '../records'
import { replaceAppState } from '../state'
import { followClient } from './followClient'

beforeEach(() => replaceAppState(createEmptyState()))

it('bills the timesheets of a project to its new client, but for those with one of their own', () => {
  const stop = followClient()
  const [munich, vienna, own] = ['Nordlicht AG', 'Nordlicht Wien', 'Ida Falk'].map((name) =>
    addContact({ name, type: 'company' }),
  )
  const project = createProject({ name: 'Ufer', client: munich?.name, productionContactId: munich?.id })
  // Whoever chooses a customer on an invoice notes the contact alone.
  const sheets = [munich, own, own && { ...own, name: '' }].map((contact) =>
    addRecord(timesheetProjects, {
      linkedProjectId: project.id,
      productionCompany: contact?.name,
      customerContactId: contact?.id,
    }),
  )
  // The name is typed letter by letter, and only the whole one is a contact.
  for (const [client, productionContactId] of [
    ['', ''],
    ['N', ''],
    [vienna?.name, vienna?.id],
  ])
    updateProject(project.id, (current) => ({ ...current, client, productionContactId }))
  expect(sheets.map(({ id }) => getRecord(timesheetProjects, id)?.customerContactId)).toEqual([
    vienna?.id,
    own?.id,
    own?.id,
  ])
  stop()
})
