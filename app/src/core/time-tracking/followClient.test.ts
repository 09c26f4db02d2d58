import { beforeEach, expect, it, vi } from 'vitest'
import { asClient, contactCalled } from '@/data/contacts'
import { createEmptyState } from '@/data/createEmptyState'
import { type Contract, contracts } from '@/data/records/contracts'
import { timesheetProjects } from '@/data/records/timesheetProjects'
import { addContact, getContacts } from '../contacts'
import { createProject, updateProject } from '../projects'
import { addRecord, getRecord } from '../records'
import { replaceAppState } from '../state'
import { followClient } from './followClient'

vi.mock('@/data/auth', async (load) => ({ ...(await load<object>()), getCurrentUid: () => 'ivo' }))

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

it('leads no timesheet of another client whose name somebody types on the way, and none with a contract', () => {
  const stop = followClient()
  const [before, other] = ['Hallig Film', 'Nordlicht'].map((name) => addContact({ name, type: 'company' }))
  const project = createProject({ name: 'Ufer', ...(before && asClient(before)) })
  const signed = { status: 'fully_signed', contractorUid: 'ivo' } as Contract
  const { id: contractId } = addRecord(contracts, signed)
  const sheets = [{}, { productionCompany: other?.name, customerContactId: other?.id }, { contractId }].map(
    (fields) =>
      addRecord(timesheetProjects, {
        linkedProjectId: project.id,
        productionCompany: before?.name,
        ...fields,
      }),
  )
  const name = 'Nordlicht Wien'
  for (let length = 0; length <= name.length; length++) {
    const client = name.slice(0, length)
    const productionContactId = contactCalled(client, getContacts())?.id ?? ''
    updateProject(project.id, (current) => ({ ...current, client, productionContactId }))
  }
  expect(sheets.map(({ id }) => getRecord(timesheetProjects, id)?.productionCompany)).toEqual([
    name,
    other?.name,
    before?.name,
  ])
  stop()
})
