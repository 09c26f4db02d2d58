/*
 * Checks that the notice about due letters turns from unread to read once both late invoices are
 * paid, through the change listener that tellOfDunning sets up.
 */
import { expect, it, vi } from 'vitest'
import '@/core/dunning' // Asked for only when it is needed, which would take its time here.
import { addRecord, loadRecords, updateRecord } from '@/core/records'
import { notificationCenterService } from '@/data/notifications'
import { notifyDunningDue } from '@/data/notifications/factories'
import { invoices } from '@/data/records/invoices'
import tellOfDunning from './onStart'

it('no longer waits with due letters once the last late invoice is paid', async () => {
  await loadRecords(invoices)
  const late = { status: 'sent', total: 119, invoiceDate: '2026-01-01', dueDate: '2026-01-15' } as const
  const ids = [late, late].map((fields) => addRecord(invoices, fields).id)
  tellOfDunning()
  await notifyDunningDue({ count: 2, dateToken: '2026-02-01' })
  const expectRead = (read: boolean) =>
    vi.waitFor(async () => {
      const all = await notificationCenterService.getAllNotifications()
      expect(all.find(({ type }) => type === 'dunning_due')).toMatchObject({ read })
    }, 20_000)
  // Seen unread first, or the last check would not show that the payments made the difference.
  await expectRead(false)
  // After the first payment the other invoice is still late; the second one settles the last.
  for (const id of ids) updateRecord(invoices, id, { status: 'paid' })
  await expectRead(true)
})
