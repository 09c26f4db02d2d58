import { getCurrentUid } from '@/data/auth'
import { detailsOf, eventsOf, figuresOf, type SubmittedExpense } from '@/data/billing'
import { loadSubmittedExpenses } from '@/data/billing/services/submittedExpenses'
import { receiptNameOf, receiptPathOf } from '@/data/receipts/receiptPaths'
import { sendReceipt } from '@/data/receipts/services/cloudReceipts'
import { readStoredReceipt } from '@/data/receipts/services/receiptFiles'
import { type Expense, type ExpenseStatus, expenses } from '@/data/records/expenses'
import { sharedProjects } from '@/data/records/sharedProjects'
import { syncEngine } from '@/data/sync'
import { syncDb } from '@/data/sync/syncDb'
import { createSyncNotes, putBackAt } from '@/data/sync/syncNotes'
import { profileStore } from '@/data/user/profileStore'
import { reportInfo } from '@/shared/services/logger'
import { generateId } from '@/shared/utils/generateId'
import { nowIso } from '@/shared/utils/plain'
import { getLoaded, getRecord, inOneStep, loadRecords, updateRecord } from '../records'
import { mealsInWeeks } from './paidByOwner'
import { dropWholePhoto } from './wholePhotos'

const isNewTo = ({ statusEvents = [] }: Expense, row: SubmittedExpense) => {
  const known = new Set(statusEvents.map(({ id }) => id))
  return eventsOf(row).filter(({ id }) => !known.has(id))
}

/**
 * Whether a cost was handed in since this device last heard of it: on another one, or just before this page died. It may
 * have changed before that, as only a draft can.
 */
const isHandedInSince = (expense: Expense, row: SubmittedExpense) =>
  row.status !== 'draft' &&
  [expense, ...isNewTo(expense, row)].some(({ status = 'draft' }) => status === 'draft')

/** The server says how far a cost is that was handed in; each device of its owner takes that over by itself. */
function takeOver(rows: readonly SubmittedExpense[]): void {
  const step = { isAutomatic: true }
  for (const row of rows) {
    const expense = getRecord(expenses, row.expense_id)
    const news = expense ? isNewTo(expense, row) : []
    if (!expense || !news.length) continue
    const change = (updates: Partial<Expense>) => updateRecord(expenses, expense.id, updates, step)
    const isHandedIn = isHandedInSince(expense, row)
    // Somebody has deleted it before they knew that it is paid back to them.
    const isBack = expense.deleted && (row.status === 'approved' || row.status === 'reimbursed')
    inOneStep(() => {
      if (isHandedIn) change({ status: 'draft' })
      change({
        ...(isHandedIn && figuresOf(row)),
        ...(isBack && { deleted: false }),
        status: row.status,
        projectOwnerUid: row.owner_uid,
        updatedAt: row.updated_at,
        statusEvents: [...(expense.statusEvents ?? []), ...news],
      })
    }, step)
  }
}

/**
 * Asks how far the costs are that this person has handed in. One that they have deleted meanwhile is taken back. Rejects
 * where some of them have to wait for sync.
 */
export async function fetchHandedIn(uid: string): Promise<void> {
  const service = await loadSubmittedExpenses()
  const rows = await service.listOwn(uid)
  const putBack = await createSyncNotes(syncDb).read<number>(putBackAt)
  if (!rows.length && !putBack) return
  await loadRecords(expenses)
  // The cost as it was handed in has to come first: once its status stands here, an older receipt or trip would stay.
  const hasSynced = await syncEngine.flushNow().then(syncEngine.isRunning, () => false)
  const isGone = ({ expense_id, status }: SubmittedExpense) =>
    status === 'submitted' && getRecord(expenses, expense_id)?.deleted
  const isEarly = (row: SubmittedExpense) => {
    const expense = getRecord(expenses, row.expense_id)
    return !hasSynced && !!expense && isHandedInSince(expense, row)
  }
  const there = rows.filter((row) => !isGone(row))
  const early = there.filter(isEarly)
  takeOver(there.filter((row) => !early.includes(row)))
  for (const row of rows.filter(isGone)) await service.move(row, 'draft')
  if (putBack) await handInAgain(rows, putBack, uid)
  if (early.length) throw new Error('Costs that were handed in elsewhere wait for sync')
}

let isHandingIn = false

/** Costs that wait for their money, and that a server lacks since it was put back to an older copy: nobody would pay them. */
async function handInAgain(rows: readonly SubmittedExpense[], putBack: number, uid: string): Promise<void> {
  if (isHandingIn) return // The server tells of each cost that it takes, and this device asks anew.
  const known = new Set(rows.map(({ expense_id }) => expense_id))
  /** Elsewhere the server would refuse it each time. */
  const isMember = (projectId = '') => {
    const shared = getRecord(sharedProjects, projectId)
    return !!shared && !shared.isLost && shared.ownerUid !== uid
  }
  const isLost = ({ id, status, deleted, linkedProjectId, statusEvents = [] }: Expense) =>
    (status === 'submitted' || status === 'approved') &&
    !deleted &&
    !known.has(id) &&
    isMember(linkedProjectId ?? undefined) &&
    Date.parse(statusEvents.at(-1)?.at ?? '') < putBack
  const wait = (error: unknown) =>
    reportInfo({ message: 'A cost waits to be handed in again', error, source: 'handInAgain' })
  isHandingIn = true
  for (const expense of getLoaded(expenses).filter(isLost)) await handIn(expense, uid).catch(wait)
  isHandingIn = false
}

async function handIn(expense: Expense, uid: string): Promise<void> {
  const { id: expenseId, linkedProjectId } = expense
  const receipt = receiptNameOf(receiptPathOf(expense.attachmentUrl) ?? '')
  const file = receipt && (await readStoredReceipt(expense))
  if (receipt && file) await sendReceipt(receipt, file, uid, expense.attachmentMimeType)
  const { profile } = profileStore.getState()
  const meals = mealsInWeeks(expense)
  // Other devices hear of it at once, and should find it in the cloud by then.
  await syncEngine.drainOutbox()
  const row = await (await loadSubmittedExpenses()).submit({
    expenseId,
    projectId: linkedProjectId ?? '',
    receipt,
    details: { ...detailsOf(expense), ...(meals && { mealsInWeeks: meals }) },
    sender: profile?.displayName || profile?.email || '',
  })
  takeOver([row])
  void dropWholePhoto(expenseId)
}

/**
 * Takes a cost on somebody else's project one step further, or back. The server hears of it first, so that nobody approves
 * what changes now. Answers whether the step was taken: the other side may have answered meanwhile. Throws a
 * `SubmittedExpenseError` where the server refuses.
 */
export async function moveHandedIn(expense: Expense, status: ExpenseStatus): Promise<boolean> {
  const uid = getCurrentUid()
  if (!uid) throw new Error('Nobody is signed in')
  if (status === 'submitted') {
    await handIn(expense, uid)
    return true
  }
  const service = await loadSubmittedExpenses()
  const row = (await service.listOwn(uid)).find(({ expense_id }) => expense_id === expense.id)
  if (!row) {
    // The server was put back to an older copy, and the project is closed to this person: nobody else has the cost.
    const event = { id: generateId(), status, at: nowIso(), byUid: uid }
    const statusEvents = [...(expense.statusEvents ?? []), event]
    updateRecord(expenses, expense.id, { status, statusEvents }, { isAutomatic: true })
    return true
  }
  // An answer of the other side that came meanwhile goes first.
  const isCurrent = !isNewTo(expense, row).length
  takeOver([isCurrent ? await service.move(row, status as SubmittedExpense['status']) : row])
  return isCurrent
}
