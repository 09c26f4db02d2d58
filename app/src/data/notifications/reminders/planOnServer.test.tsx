/*
 * Checks which reminders reach the server and when an unchanged plan is sent again. A fake `rpc`
 * notes the tags of each plan in `planned`, which starts empty for each test, while the signed-in
 * user, the record owner and the consent are set to match.
 */
import { beforeEach, expect, it, vi } from 'vitest'
import { consentMirror, setRecordOwner } from '@/data/auth'
import { actAs } from '@/data/auth/authState'
import { installBackendClient } from '@/data/backendClient'
import { planOnServer } from './planOnServer'

const consentOf = (grantedAt: string) =>
  vi.spyOn(consentMirror, 'get').mockReturnValue({ status: 'granted', uid: 'ada', grantedAt })
const inMinutes = (minutes: number) => new Date(Date.now() + minutes * 60_000)
const common = { title: '', body: '', isUrgent: true }

/** What the server hears. */
let planned: string[][]
const rpc = (_: string, { plan }: { plan: { tag: string }[] }) => {
  planned.push(plan.map(({ tag }) => tag))
  return { throwOnError: async () => ({}) }
}
installBackendClient({ rpc } as never)
beforeEach(() => {
  planned = []
  actAs({ uid: 'ada', email: '', displayName: '', fullName: '', photoURL: null })
  setRecordOwner('ada')
  consentOf('2027-01-01')
})

it('tells the server also of a call that moved up so far that it is time to leave', async () => {
  await planOnServer([
    { ...common, tag: 'moved up', date: inMinutes(-30), until: inMinutes(30) },
    { ...common, tag: 'begun', date: inMinutes(-90), until: inMinutes(-30) },
    { ...common, tag: 'in a week', date: inMinutes(-30), isUrgent: false },
  ])
  // Both others are past the five minutes allowed for clocks: 'begun' is urgent but its `until` is
  // over, and the last is not urgent.
  expect(planned).toEqual([['moved up']])
})

it('tells the server anew what it has erased, however short cloud sync was off', async () => {
  const plan = [{ ...common, tag: 'call', date: inMinutes(60) }]
  await planOnServer(plan)
  await planOnServer(plan)
  expect(planned).toEqual([['call']])
  // The date of the consent is part of the remembered facts, so the same rows count as changed.
  consentOf('2027-01-02')
  await planOnServer()
  expect(planned).toEqual([['call'], ['call']])
})
