import { expect, it, vi } from 'vitest'
import { sharedProjects } from '@/data/records/sharedProjects'
import { createProject } from '../projects'
import { addRecord } from '../records'
import { readQuoteSource } from '.'

vi.mock('@/data/auth', async (load) => ({ ...(await load<object>()), getCurrentUid: () => 'rieke' }))

it.each([
  ['work and gear of its owner to them, where they pay for the job', true, ['Gaffer', 'Dolly']],
  ['work of its owner as their own, where the client pays', false, ['Producer', 'Gaffer', 'Dolly']],
])('never offers, as a member of a project, %s', async (_, isSoldByOwner, offered) => {
  const ownedBy = (ownerUid: string) => [{ id: ownerUid, type: 'owned_user', ownerUid }]
  const project = createProject({
    isSoldByOwner,
    crew: [
      { id: 'tilda', role: 'Producer', dayRate: 600, ownLabour: true },
      { id: 'tom', role: 'Gaffer', dayRate: 520 },
    ],
    categories: [
      {
        id: 'gear',
        name: 'Gear',
        items: [
          { id: 'camera', name: 'Camera', quantity: 1, providerAssignments: ownedBy('tilda') },
          { id: 'dolly', name: 'Dolly', quantity: 1, providerAssignments: ownedBy('rieke') },
        ],
      },
    ],
  })
  const access = { canViewBudget: true, canViewAllContracts: false }
  addRecord(sharedProjects, { id: project.id, role: 'editor', ownerUid: 'tilda', ...access })
  const answer = await readQuoteSource(`project:${project.id}`)
  const { lineItems = [], crewLines = [] } = answer.ok ? answer.seed : {}
  expect(lineItems.map(({ description }) => description)).toEqual(offered)
  expect(crewLines.some(({ isMe }) => isMe)).toBe(false)
})
