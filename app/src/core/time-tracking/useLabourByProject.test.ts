import { expect, it } from 'vitest'
import { sharedProjects } from '@/data/records/sharedProjects'
import { createProject } from '../projects'
import { addRecord } from '../records'
import { isOwnWork } from '.'

it.each([
  ['an own project with a crew of others', undefined, false],
  ['a project that is shared with others', 'owner', false],
  ['a project of others, whose crew names no account', 'viewer', true],
] as const)('tells own work from that of others in %s', (_, role, isOwn) => {
  const project = createProject({ crew: [{ id: 'lena', name: 'Lena Brandt' }] })
  const access = { ownerUid: 'tilda', canViewBudget: false, canViewAllContracts: false }
  if (role) addRecord(sharedProjects, { id: project.id, role, ...access })
  expect(isOwnWork(project, 'lena')).toBe(isOwn)
})
