import { getLoaded, loadWholeState } from '@/core/records'
import { getCurrentUid, subscribeToAuth } from '@/data/auth'
import { recordKinds } from '@/data/records'
import { customerQuotes } from '@/data/records/customerQuotes'
import { invoices } from '@/data/records/invoices'
import type { Preferences } from '@/data/records/preferences'
import { foreignData } from '@/data/sync/foreignData'
import { showFailure } from '@/data/sync/listeners/initialLoads'
import { syncDb } from '@/data/sync/syncDb'
import { createSyncNotes } from '@/data/sync/syncNotes'
import type { SyncServer } from '@/data/sync/syncServer'
import { translate } from '@/i18n'
import { showToast } from '@/shared/services/showToast'
import { nextTry } from '@/shared/utils/nextTry'
import type { AppState } from '@/types'

/** 'left': the records belong to somebody without an account, and whoever signed in is signed out again. */
export type RecordOwner = 'own' | 'foreign' | 'left'

/** Preferences that would stand on other people's invoices. */
const businessFields = ['companyName', 'impressum', 'financials', 'elster'] as const

const isFilled = (value: unknown): boolean =>
  typeof value === 'object' && value ? Object.values(value).some(isFilled) : value !== '' && value != null

const hasBusiness = (preferences: Preferences) => businessFields.some((field) => isFilled(preferences[field]))

/** A page for a new invoice or quote makes its draft at once, before anybody has typed a word. */
async function findUntouched(): Promise<ReadonlySet<object>> {
  const [{ isUntouched }, { isUntouchedQuote }] = await Promise.all([
    import('@/core/invoices'),
    import('@/core/quotes'),
  ])
  return new Set([
    ...getLoaded(invoices).filter(isUntouched),
    ...getLoaded(customerQuotes).filter(isUntouchedQuote),
  ])
}

/** The application itself makes no record but the built-in categories of expenses, and drafts that nobody has touched. */
async function hasWork(): Promise<boolean> {
  const state = (await loadWholeState())()
  if (hasBusiness(state.preferences)) return true
  const lists = [...recordKinds.values()].filter(({ shape, syncsAs }) => shape === 'list' && syncsAs)
  const records = lists
    .flatMap(({ key }) => (state[key as keyof AppState] ?? []) as readonly object[])
    .filter((record) => record && !(record as { isBuiltIn?: boolean }).isBuiltIn)
  const untouched = records.length ? await findUntouched() : new Set()
  return records.some((record) => !untouched.has(record))
}

const lookMs = 1000

const readOwner = async () =>
  (await createSyncNotes(syncDb).read<{ uid: string }>('last_synced_uid'))?.uid ?? null

/** Whose the records are, as far as this device knows: null where they belong to no account yet. */
export async function recallOwner(uid: string): Promise<RecordOwner | null> {
  const owner = await readOwner()
  if (!owner) return null
  return owner === uid ? 'own' : 'foreign'
}

/** Settles with the answer, also where somebody gives it in another window; whoever leaves the records signs out there. */
async function askWhose(uid: string): Promise<boolean> {
  let stop = () => {}
  const isTaken = await new Promise<boolean>((answer) => {
    const look = async () => (await readOwner()) && answer(true)
    const timer = setInterval(() => void look(), lookMs)
    const stopHearing = subscribeToAuth(() => getCurrentUid() === uid || answer(false))
    stop = () => {
      clearInterval(timer)
      stopHearing()
    }
    foreignData.setState({ found: { kind: 'unclaimed', answer } })
  })
  stop()
  foreignData.setState({ found: null })
  return isTaken
}

interface Account {
  uid: string
  server: Pick<SyncServer, 'countRows'>
  signOut: () => Promise<void>
}

/**
 * Whoever signs in on somebody else's device would take that person's records into their own account. So nothing is sent
 * or fetched before it is clear whose they are. Most people plan first and sign up later: into an empty account they go
 * without a question.
 */
export async function settleOwner({ uid, server, signOut }: Account): Promise<RecordOwner> {
  const owner = await recallOwner(uid)
  if (owner) return owner
  if (!(await hasWork())) return 'own'
  let count: number | null = null
  while (count === null && getCurrentUid() === uid) {
    count = await server.countRows(0).catch((error: unknown) => {
      showFailure(error)
      return null
    })
    if (count === null) await nextTry()
  }
  if (count === null) return 'left' // signed out meanwhile
  if (count === 0 || (await askWhose(uid))) return 'own'
  if (getCurrentUid() !== uid) return 'left' // answered in another window
  await signOut()
  showToast({
    type: 'info',
    persist: true,
    title: translate('sync.unclaimed.left', 'Signed out. Nothing was taken along'),
    message: translate(
      'sync.unclaimed.private',
      'On somebody else’s device, sign in from a private window: it keeps your account apart from what is here.',
    ),
  })
  return 'left'
}
