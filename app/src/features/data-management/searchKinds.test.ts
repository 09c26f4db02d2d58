import { expect, it } from 'vitest'
import { createProject, updateProject } from '@/core/projects'
import { addRecord } from '@/core/records'
import { searchRecords } from '@/core/search'
import { transferSessions } from '@/data/records/transferSessions'
import { translate as t } from '@/i18n'
import { searchKinds } from './searchKinds'

const surroundings = { t, devices: [], deviceById: () => undefined }
const namesWith = async (query: string) => {
  const searched = { kinds: searchKinds, locale: 'en' as const, surroundings }
  const { hits } = await searchRecords(query, searched, new AbortController().signal)
  return hits.map(({ result }) => result.name)
}

it('finds copied cards by the name that their project has now', async () => {
  const { id: projectId } = createProject({ name: 'Nordlicht' })
  addRecord(transferSessions, { id: 's', label: 'Day 1', shootingDayId: null, projectId, drives: [] })
  expect(await namesWith('nordlicht')).toEqual(['Nordlicht'])
  updateProject(projectId, (project) => ({ ...project, name: 'Hallig' }))
  expect([await namesWith('nordlicht'), await namesWith('hallig')]).toEqual([[], ['Hallig']])
})
