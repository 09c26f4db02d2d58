/*
 * Checks against a test server who gets to see whose days off. The app's own availability code
 * runs here, once for each person with that person's client. Days become visible to somebody else
 * when two things hold at once: the one who was asked has accepted, and the owner's share setting
 * is on. The first test switches these one after the other, so its steps depend on their order.
 */
import { randomUUID } from 'node:crypto'
import { afterAll, beforeAll, expect, it } from 'vitest'
import * as crew from '../../app/src/data/crew-availability/services/connections'
import { createCrewAvailabilityService } from '../../app/src/data/crew-availability/services/createCrewAvailabilityService'
import { startTestServer } from './startTestServer'

let server: Awaited<ReturnType<typeof startTestServer>>
beforeAll(async () => {
  server = await startTestServer()
})
afterAll(() => server.stop())

async function signUp() {
  const person = await server.addPerson()
  return { ...person, service: createCrewAvailabilityService(async () => person.client) }
}
type Person = Awaited<ReturnType<typeof signUp>>

/**
 * Writes the setting straight into the table, as a row of the owner with the other person's uid as
 * its entity id. A second call for the same pair replaces the data, which is how sharing is turned
 * off and on again.
 */
const share = (from: Person, to: Person, share_availability: boolean) =>
  server.sql(
    `insert into sync_entities (uid, type, entity_id, data, rev, updated_at, updated_by_uid)
     values ($1, 'shareSettings', $2, $3, 1, now(), $1)
     on conflict (uid, type, entity_id) do update set data = excluded.data`,
    [from.uid, to.uid, JSON.stringify({ connected_user_id: to.uid, share_availability })],
  )

it('shows days off to connections with whom they are shared, as long as both want it', async () => {
  const [ida, bo, eve] = await Promise.all([signUp(), signUp(), signUp()])
  // Ends a day before it starts and has a reason of 600 characters. It is accepted all the same,
  // and is read back as ending on its start, 2026-03-02.
  const day = { id: randomUUID(), start: '2026-03-02', end: '2026-03-01', reason: 'x'.repeat(600) }
  expect(await ida.service.publishCrewAvailability(ida.uid, [day])).toEqual({ ok: true })
  // Eve names Ida's uid. The fresh id makes sure that the refusal is not about a duplicate.
  expect((await eve.service.publishCrewAvailability(ida.uid, [{ ...day, id: randomUUID() }])).ok).toBe(false)
  const seenBy = async ({ client }: Person) =>
    (await crew.fetchCrewAvailability(client)).map(({ start, end }) => [start, end])
  expect([await seenBy(ida), await seenBy(bo)]).toEqual([[['2026-03-02', '2026-03-02']], []])

  // Knowing the id of a question that somebody else was asked opens nothing.
  await crew.askToConnect(ida.client, ` ${bo.email.toUpperCase()} `)
  const [question] = await crew.fetchConnections(bo.client)
  expect(question).toMatchObject({ status: 'pending', isAskedByMe: false, email: ida.email })
  expect(await crew.answerConnection(eve.client, question?.id ?? '', true)).toBe(false)
  expect(await crew.answerConnection(ida.client, question?.id ?? '', true)).toBe(false)
  // Sharing is on now, but the question is still pending, so Bo sees nothing yet.
  await share(ida, bo, true)
  expect(await seenBy(bo)).toEqual([])

  expect(await crew.answerConnection(bo.client, question?.id ?? '', true)).toBe(true)
  expect(await crew.fetchConnections(ida.client)).toMatchObject([{ status: 'accepted', uid: bo.uid }])
  expect([await seenBy(bo), await seenBy(eve)]).toEqual([[['2026-03-02', '2026-03-02']], []])
  await share(ida, bo, false)
  expect(await seenBy(bo)).toEqual([])

  await share(ida, bo, true)
  // Eve has no part in this connection, so her call changes nothing. When Bo ends it, it is gone
  // for both sides.
  await crew.endConnection(eve.client, question?.id ?? '')
  expect(await seenBy(bo)).toHaveLength(1)
  await crew.endConnection(bo.client, question?.id ?? '')
  expect([await seenBy(bo), await crew.fetchConnections(ida.client)]).toEqual([[], []])
})

it('tells the one who asked that somebody declined', async () => {
  const [ida, bo] = await Promise.all([signUp(), signUp()])
  await crew.askToConnect(ida.client, bo.email)
  const [question] = await crew.fetchConnections(bo.client)
  await crew.answerConnection(bo.client, question?.id ?? '', false)
  // The one who asked learns the answer, but gets no uid.
  expect(await crew.fetchConnections(ida.client)).toMatchObject([
    { status: 'declined', email: bo.email, uid: null },
  ])
  expect(await crew.fetchConnections(bo.client)).toEqual([])
  await expect(crew.askToConnect(ida.client, ida.email)).rejects.toThrow()
})
