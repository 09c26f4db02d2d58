/*
 * Runs the change-request handler against a mocked backend that refuses every insert, once as a
 * member and once as somebody the member list no longer holds.
 */
import { expect, it, vi } from 'vitest'
import { type AppEvents, eventBus } from '@/shared/services/eventBus'
import { sideEffects } from './sideEffects'

/**
 * The mock reads this variable at each query, so assigning it between two sends is enough to take
 * the writer out of the project.
 */
let members: object[] = []
vi.mock('@/data/backendClient', () => ({
  needBackendClient: async () => ({
    from: (table: string) => ({
      insert: async () => ({ error: new Error('violates row-level security') }),
      select: () => ({
        eq: () => ({ limit: async () => ({ data: table === 'project_members' ? members : [] }) }),
      }),
    }),
  }),
}))

it('gives a text back that was written offline in a project that its writer is no longer in', async () => {
  const told: AppEvents['sync:side-effect-set-aside'][] = []
  eventBus.subscribe('sync:side-effect-set-aside', (event) => void told.push(event))
  const request = { id: 'r', projectId: 'p', title: 'One more 32 mm', content: 'For day 3', item_id: null }
  const send = async () => sideEffects['change-request']?.(request, { clientToken: 'r', attempt: 1 })

  members = [{ uid: 'me' }]
  await expect(send()).rejects.toThrow('row-level security') // another try may help
  expect(told).toEqual([])
  // An empty member list counts as having left: the send now resolves, and the text comes back as
  // an event.
  members = []
  await send()
  await expect.poll(() => told).toMatchObject([{ isRefused: true, text: 'One more 32 mm: For day 3' }])
})
