import { randomUUID } from 'node:crypto'
import { afterAll, beforeAll, expect, it } from 'vitest'
import * as members from '../../app/src/data/collab/collabProjectMembership'
import {
  createTimeCostSyncService,
  type SheetWeek,
  type WeekSummary,
} from '../../app/src/data/time-tracking/services/timeCostSyncService'
import { startTestServer } from './startTestServer'

let server: Awaited<ReturnType<typeof startTestServer>>
beforeAll(async () => {
  server = await startTestServer()
})
afterAll(() => server.stop())

async function signUp() {
  const person = await server.addPerson()
  return { ...person, service: createTimeCostSyncService(person.client, person.uid) }
}

type Person = Awaited<ReturnType<typeof signUp>>

async function startProject(owner: Person, crew: readonly Person[]) {
  const project = randomUUID()
  await members.registerProject(owner.client, project, owner.uid)
  for (const person of crew) {
    const invite = { email: person.email, role: 'editor' as const, canViewBudget: true }
    await members.acceptInvite(person.client, await members.inviteToProject(owner.client, project, invite))
  }
  return project
}

const sums = (earnings: number) => ({ earnings }) as WeekSummary
const sheet = (earnings: number, readVersion: number | null = null, timesheetId = 'a'): SheetWeek => ({
  timesheetId,
  readVersion,
  summary: sums(earnings),
  entries: [],
})
/** Days that pay so much. */
const days = (...pay: number[]) => pay.map((earnings) => ({ earnings }) as SheetWeek['entries'][number])

it('lets crew hand in weeks, and only the owner of the project review them', async () => {
  const owner = await signUp()
  const crew = await signUp()
  const colleague = await signUp()
  const stranger = await signUp()
  const project = await startProject(owner, [crew, colleague])
  const weeksOf = async ({ service }: Person) =>
    (await service.getTimesheetsForProject(project)).map(({ status, summary }) => [status, summary.earnings])

  const heard: string[] = []
  for (const [name, person] of Object.entries({ owner, crew, colleague })) {
    await new Promise<void>((resolve) => {
      person.client
        .channel(`time-costs:${person.uid}`)
        .on('postgres_changes', { event: '*', schema: 'public', table: 'project_time_costs' }, () =>
          heard.push(name),
        )
        .subscribe((status) => status === 'SUBSCRIBED' && resolve())
    })
  }
  await crew.service.submitWeek(project, '2026-02-11', [sheet(2886)])
  await expect.poll(() => heard.toSorted(), { timeout: 5000 }).toEqual(['crew', 'owner'])
  expect([
    await weeksOf(owner),
    await weeksOf(crew),
    await weeksOf(colleague),
    await weeksOf(stranger),
  ]).toEqual([[['submitted', 2886]], [['submitted', 2886]], [], []])
  for (const person of [stranger, owner]) {
    await expect(person.service.submitWeek(project, '2026-02-09', [sheet(1)])).rejects.toThrow(
      'Failed to submit',
    )
  }

  const [row] = await owner.service.getTimesheetsForProject(project)
  const id = row?.id ?? ''
  for (const person of [crew, colleague, stranger]) {
    await expect(person.service.updateTimesheetStatus({ id, version: 1 }, 'approved')).rejects.toThrow(
      'Failed to approved',
    )
    await expect(person.service.adjustTimesheet(id, { summary: sums(9) })).rejects.toThrow()
  }
  for (const person of [owner, colleague])
    await expect(person.service.takeWeekBack({ id, version: 1 })).rejects.toThrow('Failed to take back')

  await owner.service.adjustTimesheet(id, { summary: sums(2800), note: 'Agreed on Monday' })
  expect(await owner.service.adjustTimesheet(id, { summary: sums(2700) })).toMatchObject({
    summary: { earnings: 2700 },
    original_summary: { earnings: 2886 },
    adjustment_note: 'Agreed on Monday',
  })
  await owner.service.updateTimesheetStatus({ id, version: 3 }, 'rejected', 'Wednesday is missing')
  expect(await crew.service.getSubmissionStatus(project, '2026-02-13')).toMatchObject({
    status: 'rejected',
    rejection_reason: 'Wednesday is missing',
  })
  expect(await weeksOf(owner)).toEqual([['rejected', 2886]]) // what the crew reads, and corrects
  await crew.service.submitWeek(project, '2026-02-09', [sheet(3000, 4)])
  await owner.service.updateTimesheetStatus({ id, version: 5 }, 'approved')

  // What both sides agreed on stays, until the owner returns it.
  await expect(crew.service.submitWeek(project, '2026-02-09', [sheet(9999, 6)])).rejects.toThrow()
  await expect(owner.service.adjustTimesheet(id, { summary: sums(1) })).rejects.toThrow('already-approved')
  for (const { client } of [owner, crew]) {
    const direct = await client
      .from('project_time_costs')
      .update({ summary: sums(1) })
      .eq('id', id)
    expect(direct.error).not.toBeNull()
  }
  expect((await owner.service.getTimeCostsForOwner()).map(({ summary }) => summary.earnings)).toEqual([3000])
  await members.deleteSharedProject(owner.client, project)
  expect(await weeksOf(crew)).toEqual([['approved', 3000]])
})

it('leaves approved weeks to the other side when somebody deletes their account, until both have', async () => {
  const owner = await signUp()
  const crew = await signUp()
  const colleague = await signUp()
  const project = await startProject(owner, [crew, colleague])
  for (const person of [crew, colleague]) {
    await person.service.submitWeek(project, '2026-12-07', [sheet(2400)])
    await person.service.submitWeek(project, '2026-12-14', [sheet(1900)])
  }
  for (const { id, version, week_start } of await owner.service.getTimesheetsForProject(project)) {
    if (week_start === '2026-12-07') await owner.service.updateTimesheetStatus({ id, version }, 'approved')
  }
  const erase = ({ uid }: Person) => server.sql(`delete from auth.users where id = '${uid}'`)
  const weeksOf = async ({ service }: Person) =>
    (await service.getTimesheetsForProject(project)).map(({ summary }) => summary.earnings).toSorted()
  await erase(crew)
  expect(await weeksOf(owner)).toEqual([1900, 2400, 2400])
  await erase(owner)
  expect(await weeksOf(colleague)).toEqual([2400])
  expect(await server.sql(`select crew_uid from project_time_costs where project_id = '${project}'`)).toEqual(
    [{ crew_uid: colleague.uid }],
  )
})

it('takes an answer only to the figures that were read', async () => {
  const owner = await signUp()
  const crew = await signUp()
  const project = await startProject(owner, [crew])
  const hasChanged = expect.objectContaining({
    cause: expect.objectContaining({ code: 'week_has_changed' }),
  })
  const handIn = (...sheets: SheetWeek[]) => crew.service.submitWeek(project, '2026-02-09', sheets)
  const [first] = await handIn({ ...sheet(0), entries: days(480, 576.1, 0.2) })
  if (!first) throw new Error('Nothing was handed in')
  expect(first).toMatchObject({ version: 1, summary: { earnings: 1056.3 } }) // what the days add up to

  // A device that doesn't know of it replaces nothing.
  await expect(handIn(sheet(480))).rejects.toEqual(hasChanged)
  const [second] = await handIn(sheet(1440, 1))
  const approve = (version: number, adjusted?: Parameters<typeof owner.service.updateTimesheetStatus>[3]) =>
    owner.service.updateTimesheetStatus({ id: first.id, version }, 'approved', null, adjusted)
  await expect(approve(1)).rejects.toEqual(hasChanged)
  await crew.service.takeWeekBack({ id: first.id, version: second?.version ?? 0 })
  for (const version of [2, 3]) await expect(approve(version)).rejects.toEqual(hasChanged)

  await handIn({ ...sheet(0, 3), entries: days(480, 480) })
  expect(await approve(4, { entries: days(480, 400), note: 'Half a day' })).toMatchObject({
    status: 'approved',
    version: 5,
    adjustment_note: 'Half a day',
    summary: { earnings: 880 },
    original_summary: { earnings: 960 },
  })
  await expect(crew.service.takeWeekBack({ id: first.id, version: 5 })).rejects.toEqual(hasChanged)
})

it('keeps the timesheets of one person apart, and takes all of them or none', async () => {
  const owner = await signUp()
  const crew = await signUp()
  const project = await startProject(owner, [crew])
  const earnings = async () =>
    (await owner.service.getTimesheetsForProject(project)).map(({ summary }) => summary.earnings).toSorted()
  await crew.service.submitWeek(project, '2026-02-09', [sheet(480), sheet(300, null, 'b')])
  expect(await earnings()).toEqual([300, 480])
  await expect(
    crew.service.submitWeek(project, '2026-02-09', [sheet(500, 1), sheet(310, 7, 'b')]),
  ).rejects.toThrow()
  expect(await earnings()).toEqual([300, 480])

  const known = new Map((await crew.service.getOwnWeeks()).changed.map(({ id, version }) => [id, version]))
  await crew.service.submitWeek(project, '2026-02-09', [sheet(500, 1)])
  const { ids, changed } = await crew.service.getOwnWeeks(known)
  expect([ids.length, changed.map(({ timesheet_id }) => timesheet_id)]).toEqual([2, ['a']])
})
