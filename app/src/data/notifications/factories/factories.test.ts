/*
 * Calls the factories and checks what comes back or is stored: the words, the ids that fold
 * repeats into one entry, and whether an entry waits to be read. Two further tests cover the
 * grouping of similar entries and the wording in another language. Nothing is mocked here, so the
 * notifications pass through the real notification centre.
 */
import { expect, it } from 'vitest'
import { getLocale, setLocale, translate, translatePlural } from '@/i18n'
import {
  type AppNotification,
  notificationCenterService as center,
  groupSimilarNotifications,
  wordingOf,
} from '..'
import {
  notifyChatMessage,
  notifyExportResult,
  notifyInsuranceExpiry,
  notifyInvoicePaid,
  notifyInvoicePartiallyPaid,
  notifyMahnungIssued,
  notifyMaintenanceDue,
  notifySubrentalStatus,
  notifySyncTrouble,
  notifyTimesheetReviewed,
} from '.'

/**
 * Bases for the cases below; each case adds the day count or the message that decides the wording.
 */
const maintenance = { gearId: 'g', gearLabel: 'Dolly', maintenanceType: 'Wheel' }
const policy = { gearId: 'g', gearLabel: 'Dolly', policyProvider: 'Aegis', policyNumber: '7' }
const chat = { projectId: 'p', projectName: 'Dune', senderName: 'Ada' }

// Several cases sit on either side of a limit: 7 and 8 days for insurance, 100 and 101 characters
// for chat, where only the longer text is cut and gets dots. Each case is a function, so nothing
// is told before its own run.
it.each([
  [
    () => notifyMaintenanceDue({ ...maintenance, daysUntil: -1 }),
    '🔧 Maintenance Overdue: Dolly',
    'Wheel maintenance is overdue by 1 day.',
  ],
  [
    () => notifyMaintenanceDue({ ...maintenance, daysUntil: 2, notes: 'Oil' }),
    '🔧 Maintenance Due Soon: Dolly',
    'Wheel maintenance due in 2 days. Notes: Oil',
  ],
  [
    () => notifyInsuranceExpiry({ ...policy, daysUntilExpiry: 7 }),
    '🛡️ Insurance Expires Soon: Dolly',
    'Aegis policy #7 expires in 7 days.',
  ],
  [
    () => notifyInsuranceExpiry({ ...policy, daysUntilExpiry: 8 }),
    '🛡️ Insurance Expiring: Dolly',
    'Aegis policy #7 expires in 8 days.',
  ],
  [() => notifyChatMessage({ ...chat, message: 'x'.repeat(100) }), 'New message from Ada', 'x'.repeat(100)],
  [
    () => notifyChatMessage({ ...chat, message: 'x'.repeat(101), isMention: true }),
    'Ada mentioned you in Dune',
    `${'x'.repeat(100)}...`,
  ],
  [() => notifyInvoicePaid({}), 'Invoice (draft) paid', 'Invoice (draft) marked paid.'],
  [
    () =>
      notifyInvoicePartiallyPaid({ invoiceNumber: '4', customerName: 'Bo', paidAmount: 5, totalAmount: 9 }),
    'Invoice 4 partially paid',
    'Invoice 4 to Bo is partially paid (5.00 € / 9.00 €).',
  ],
])('words an event: %#', async (notify, title, message) => {
  expect(await notify()).toMatchObject({ title, message })
})

it('tells the same event once, with its latest words, and stays silent about drafts', async () => {
  // Both calls get the id `maintenance_g_Wheel`, since the day count is not part of it. The second
  // replaces the words, from one day left to due today, but the entry stays read.
  const first = await notifyMaintenanceDue({ ...maintenance, daysUntil: 1 })
  await center.markAsRead(first?.id ?? '')
  await notifyMaintenanceDue({ ...maintenance, daysUntil: 0 })
  const told = (await center.getAllNotifications()).filter(({ type }) => type === 'maintenance')
  expect(told).toMatchObject([{ read: true, title: '🔧 Maintenance Due Today: Dolly' }])
  // A draft has no urgency in the factory's map, so it returns null before anything is told.
  expect(await notifySubrentalStatus({ renterName: 'Bo', status: 'draft' })).toBeNull()
})

it('lets nothing wait that people have just done themselves', async () => {
  // Null gives false too, so false means either a read entry or none at all.
  const waits = async (told: Promise<AppNotification | null>) => (await told)?.read === false
  const paid = { invoiceNumber: '4', amount: 100 }
  // A successful export is stored as read whether or not the page is visible; only a failure
  // depends on that.
  expect(await waits(notifyExportResult({ exportType: 'pdf', success: true }))).toBe(false)
  expect(await waits(notifyMahnungIssued({ invoiceId: 'i', invoiceNumber: '4', stage: 1 }))).toBe(false)
  // The same payment is told twice, and only `isOwn` differs: noted by hand it is read at once,
  // otherwise it waits.
  expect(await waits(notifyInvoicePaid(paid, { isOwn: true }))).toBe(false)
  expect(await waits(notifyInvoicePaid(paid))).toBe(true)
})

it('joins messages within five minutes of the first', () => {
  // Only the entry of minute 0 is unread, which is enough to make its whole group unread.
  const at = (minute: number) => ({
    id: String(minute),
    type: 'chat',
    title: '',
    message: '',
    projectId: 'p',
    read: minute > 0,
    archived: false,
    createdAt: new Date(minute * 60_000).toISOString(),
    metadata: {},
  })
  // The window is measured from the first entry, not from the previous one: minutes 2 and 4 lie
  // within five of minute 0, while 6 stays alone although it is only two after 4.
  expect(groupSimilarNotifications([0, 2, 4, 6].map(at))).toMatchObject([
    { id: 'group_0', title: '3 chat notifications', groupCount: 3, read: false },
    { id: '6' },
  ])
})

it('says in the language of the reader what was told in another, and leaves older notifications as they are', async () => {
  // All of these are told before the language changes, so German words below can come only from
  // the facts kept in the metadata. The last entry is added without facts.
  const told = [
    await notifyMaintenanceDue({ ...maintenance, daysUntil: -2 }),
    await notifyInvoicePartiallyPaid({ invoiceNumber: '4', paidAmount: 1005.5 }),
    await notifyTimesheetReviewed({ projectName: 'Dune', status: 'approved', weekStart: '2026-12-21' }),
    await notifyChatMessage({ ...chat, message: 'Hello' }),
    await notifySyncTrouble('sync_c', { trouble: 'conflict', name: '', kind: 'shoppingCart' }),
    await notifySyncTrouble('sync_n', { trouble: 'ofTomorrow' } as never),
    await center.addNotification({
      type: 'maintenance',
      title: 'Due',
      message: 'Oil it',
      metadata: { gearId: 'g' },
    }),
  ]
  await setLocale('de', { remember: false })
  // Built after the switch, because `getLocale` is read at this moment.
  const speech = { t: translate, tPlural: translatePlural, locale: getLocale() }
  // Sorting makes each pair independent of the order of title and message, so the title is not
  // always first. The chat text stays as written because it is not among the facts. A trouble of
  // unknown kind gives empty words, and the entry without facts keeps its own.
  expect(told.map((entry) => entry && Object.values(wordingOf(entry, speech)).sort())).toEqual([
    ['Wartung „Wheel“ ist seit 2 Tagen überfällig.', '🔧 Wartung überfällig: Dolly'],
    ['Rechnung 4 ist teilweise bezahlt (1.005,50 €).', 'Rechnung 4 teilweise bezahlt'],
    ['Deine Woche vom 21.12.2026 ist genehmigt.', '✅ Stundenzettel genehmigt: Dune'],
    ['Hello', 'Neue Nachricht von Ada'],
    [
      'Bei Warenkorb gab es einen Konflikt beim Synchronisieren. Beide Versionen sind als Backup gesichert.',
      'Konflikt-Backup angelegt',
    ],
    ['', ''],
    ['Due', 'Oil it'],
  ])
  // The language is shared state, so it is set back for whatever runs next.
  await setLocale('en', { remember: false })
})
