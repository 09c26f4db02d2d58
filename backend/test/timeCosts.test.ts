import { randomUUID } from 'node:crypto'
import { afterAll, beforeAll, expect, it } from 'vitest'
import * as members from '../../app/src/data/collab/collabProjectMembership'
import {
  createTimeCostSyncService,
  type WeekSummary,
} from '../../app/src/data/time-tracking/services/timeCostSyncService'
import { startTestServer } from './startTestServer'

let server: Awaited<ReturnType<typeof startTestServer>>
beforeAll(async () => {
  server = await startTestServer()
})
afterAll(() => server.stop())

async function signUp() {
  const email = `${randomUUID()}@example.org`
  const { device, user } = await server.signUp(email)
  await server.allowSync(user.id)
  return { email, uid: user.id, client: device, service: createTimeCostSyncService(device, user.id) }
}

const sums = (earnings: number) => ({ earnings }) as WeekSummary

it('lets crew hand in weeks, and only the owner of the project review them', async () => {
  const [owner, crew, colleague, stranger] = [await signUp(), await signUp(), await signUp(), await signUp()]
  const project = randomUUID()
  await members.registerProject(owner.client, project, owner.uid)
  for (const person of [crew, colleague]) {
    const invite = { email: person.email, role: 'editor' as const, canViewBudget: true }
    await members.acceptInvite(person.client, await members.inviteToProject(owner.client, project, invite))
  }
  const weeksOf = async ({ service }: typeof owner) =>
    (await service.getTimesheetsForProject(project)).map(({ status, summary }) => [status, summary.earnings])

  const heard: string[] = []
  for (const [name, person] of Object.entries({ owner, crew, colleague }))
    await new Promise<void>((resolve) => {
      person.client
        .channel(`time-costs:${person.uid}`)
        .on('postgres_changes', { event: '*', schema: 'public', table: 'project_time_costs' }, () =>
          heard.push(name),
        )
        .subscribe((status) => status === 'SUBSCRIBED' && resolve())
    })
  await crew.service.submitWeek(project, '2026-02-11', sums(2886), [])
  await expect.poll(() => heard.toSorted(), { timeout: 5000 }).toEqual(['crew', 'owner'])
  expect([
    await weeksOf(owner),
    await weeksOf(crew),
    await weeksOf(colleague),
    await weeksOf(stranger),
  ]).toEqual([[['submitted', 2886]], [['submitted', 2886]], [], []])
  await expect(stranger.service.submitWeek(project, '2026-02-09', sums(1), [])).rejects.toThrow(
    'Failed to submit',
  )
  await expect(owner.service.submitWeek(project, '2026-02-09', sums(1), [])).rejects.toThrow(
    'Failed to submit',
  )

  const [row] = await owner.service.getTimesheetsForProject(project)
  const id = row?.id ?? ''
  for (const person of [crew, colleague, stranger]) {
    await expect(person.service.updateTimesheetStatus(id, 'approved')).rejects.toThrow('Failed to approved')
    await expect(person.service.adjustTimesheet(id, { summary: sums(9) })).rejects.toThrow()
  }

  await owner.service.adjustTimesheet(id, { summary: sums(2800), note: 'Agreed on Monday' })
  expect(await owner.service.adjustTimesheet(id, { summary: sums(2700) })).toMatchObject({
    summary: { earnings: 2700 },
    original_summary: { earnings: 2886 },
    adjustment_note: 'Agreed on Monday',
  })
  await owner.service.updateTimesheetStatus(id, 'rejected', 'Wednesday is missing')
  expect(await crew.service.getSubmissionStatus(project, '2026-02-13')).toMatchObject({
    status: 'rejected',
    rejection_reason: 'Wednesday is missing',
  })
  await crew.service.submitWeek(project, '2026-02-09', sums(3000), [])
  await owner.service.updateTimesheetStatus(id, 'approved')

  // What both sides agreed on stays, until the owner returns it.
  await expect(crew.service.submitWeek(project, '2026-02-09', sums(9999), [])).rejects.toThrow()
  await expect(owner.service.adjustTimesheet(id, { summary: sums(1) })).rejects.toThrow('already-approved')
  const direct = await owner.client
    .from('project_time_costs')
    .update({ summary: sums(1) })
    .eq('id', id)
  expect(direct.error).not.toBeNull()
  expect((await owner.service.getTimeCostsForOwner()).map(({ summary }) => summary.earnings)).toEqual([3000])
  await members.deleteSharedProject(owner.client, project)
  expect(await weeksOf(crew)).toEqual([['approved', 3000]])
})
