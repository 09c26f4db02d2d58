import { render, screen } from '@testing-library/react'
import userEvent from '@testing-library/user-event'
import { expect, it, vi } from 'vitest'
import { addRecord } from '@/core/records'
import { activitiesPerPage, getRecentActivity } from '@/data/collab/activity/activityLogService'
import { sharedProjects } from '@/data/records/sharedProjects'
import ActivityFeedTab from './ActivityFeedTab'

vi.mock('@/data/collab/activity/activityLogService', async (load) => ({
  ...(await load<typeof import('@/data/collab/activity/activityLogService')>()),
  getRecentActivity: vi.fn(),
}))

it('forgets that older entries did not come once other ones are asked for', async () => {
  const page = Array.from({ length: activitiesPerPage }, (_, id) => ({
    id: `${id}`,
    created_at: '2026-03-01T08:00:00Z',
    actor_uid: 'ivo',
    action: 'member_add',
  }))
  vi.mocked(getRecentActivity).mockImplementation(async (_, asked) => {
    if (asked?.before) throw new Error('There is no network')
    return page as never
  })
  vi.stubGlobal('fetch', async () => new Response(null, { status: 503 }))
  addRecord(sharedProjects, {
    id: 'p',
    role: 'owner',
    ownerUid: 'ivo',
    canViewBudget: true,
    canViewAllContracts: true,
  })
  render(<ActivityFeedTab projectId="p" />)
  await userEvent.click(await screen.findByRole('button', { name: 'Show more' }))
  await screen.findByText('Failed to load more activity')
  await userEvent.click(screen.getByRole('combobox', { name: 'Kind of change' }))
  await userEvent.click(screen.getByRole('option', { name: 'Members' }))
  await screen.findByRole('button', { name: 'Show more' })
  expect(screen.queryByText('Failed to load more activity')).toBeNull()
})
