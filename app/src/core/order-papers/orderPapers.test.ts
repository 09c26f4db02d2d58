/*
 * Takes quotes through confirmation, numbering and delivery on the real records, while the
 * account, the backend client and the server's number call are faked. Each test starts from an
 * empty state. The fake server keeps every request and can fail after it has received one, which
 * is how an interrupted numbering is played through. The last two tests check how many pieces a
 * delivery note lists when the quantities of the quote count days.
 */
import { beforeEach, expect, it, vi } from 'vitest'
import { createEmptyState } from '@/data/createEmptyState'
import { customerQuotes, type Quote } from '@/data/records/customerQuotes'
import { deliveryNotes } from '@/data/records/deliveryNotes'
import { orderConfirmations } from '@/data/records/orderConfirmations'
import { createProject } from '../projects'
import { addRecord, getRecord, loadRecords, updateRecord } from '../records'
import { replaceAppState } from '../state'
import {
  confirmOrder,
  deliverOrder,
  finalizeDeliveryNote,
  finalizeOrderConfirmation,
  finishOrderPapers,
} from '.'

/** What the server is asked, and whether its answers arrive. */
const server = vi.hoisted(() => ({ asked: [] as Record<string, string>[], isSilent: false }))
vi.mock('@/data/auth', async (load) => ({ ...(await load<object>()), getOwnerUid: () => 'me' }))
vi.mock('@/data/backendClient', () => ({
  loadBackendClient: vi.fn(async () => null),
  needBackendClient: vi.fn(),
}))
vi.mock('../collab/askCollab', () => ({
  askCollab: (ask: (client: object) => unknown) =>
    ask({
      rpc: (_: string, input: Record<string, string>) => ({
        async throwOnError() {
          // Noted before the failure, so that a lost answer still leaves its request to compare.
          server.asked.push(input)
          if (server.isSilent) throw new Error('No answer')
          return { data: { number: input.p_kind === 'delivery_note' ? 'LS-2026-0001' : 'AB-2026-0001' } }
        },
      }),
    }),
}))
beforeEach(async () => {
  Object.assign(server, { asked: [], isSilent: false })
  vi.stubGlobal('navigator', { onLine: true })
  replaceAppState(createEmptyState())
  // Confirming and delivering search the loaded records, so all three kinds are loaded first.
  await Promise.all([customerQuotes, orderConfirmations, deliveryNotes].map((kind) => loadRecords(kind)))
})

const line = {
  id: 'a',
  kind: 'regular' as const,
  description: 'Camera',
  quantity: 1,
  unitPrice: 100,
  taxRate: 19,
}
const addQuote = (given: Partial<Quote> = {}) =>
  addRecord(customerQuotes, { status: 'accepted', lineItems: [line], ...given })

it('confirms an accepted quote once, and finishes at the next start what was interrupted', async () => {
  // A quote that was sent but not accepted confirms nothing.
  expect(confirmOrder(addQuote({ status: 'sent' }))).toBeNull()
  const quote = addQuote()
  const id = confirmOrder(quote)?.id ?? ''
  expect(confirmOrder(quote)?.id).toBe(id)

  server.isSilent = true
  await expect(finalizeOrderConfirmation(id)).rejects.toThrow('No answer')
  // The paper was closed before the request, so it stays pending with its total: 100 plus 19
  // percent is 119.
  expect(getRecord(orderConfirmations, id)).toMatchObject({ status: 'pending', total: 119 })
  server.isSilent = false
  await finishOrderPapers()
  expect(getRecord(orderConfirmations, id)).toMatchObject({
    status: 'sent',
    orderConfirmationNumber: 'AB-2026-0001',
  })
  // With the same contents the server gives the same number again.
  expect(server.asked[0]).toEqual(server.asked[1])
})

it('gives a delivery note its number, and leaves a draft alone without a connection', async () => {
  const id = deliverOrder({ quote: addQuote() })?.id ?? ''
  vi.stubGlobal('navigator', { onLine: false })
  // The connection is checked before anything is written, so the note is still a draft.
  await expect(finalizeDeliveryNote(id)).rejects.toMatchObject({ code: 'OFFLINE' })
  expect(getRecord(deliveryNotes, id)?.status).toBe('draft')
  vi.stubGlobal('navigator', { onLine: true })
  await finalizeDeliveryNote(id)
  expect(getRecord(deliveryNotes, id)).toMatchObject({ status: 'sent', deliveryNoteNumber: 'LS-2026-0001' })
})

it('delivers what was confirmed last, also where somebody begins at the quote: a day more is no third camera', () => {
  // 2 cameras for 2 days make the quantity 4. A third day makes it 6, and the note must still list
  // 2: dividing 6 by the 2 days in gearRef would give 3.
  const gearRef = { kind: 'ownedGear' as const, id: 'c', baseQuantity: 2, days: 2, isCounted: true }
  const days = { leistungsdatumStart: '2026-03-02', leistungsdatumEnd: '2026-03-03' }
  const quote = addQuote({ ...days, lineItems: [{ ...line, quantity: 4, unit: 'Tag', gearRef }] })
  const order = confirmOrder(quote)
  const lineItems = order?.lineItems?.map((one) => ({
    ...one,
    quantity: 6,
    description: 'Camera, with lens',
  }))
  const deliver = () =>
    deliverOrder({ quote })?.lineItems?.map((one) => [one.orderedQuantity, one.description])
  updateRecord(orderConfirmations, order?.id ?? '', { lineItems, leistungsdatumEnd: '2026-03-04' })
  // The order is not sent yet, so the note follows the quote and its plain description.
  expect(deliver()).toEqual([[2, 'Camera']])
  // Once sent, the order takes the place of the quote, and its changed description goes out.
  updateRecord(orderConfirmations, order?.id ?? '', { status: 'sent' })
  expect(deliver()).toEqual([[2, 'Camera, with lens']])
})

it('delivers as many batteries as the gear list has, where the quote counts their days', () => {
  const item = { id: 'batteries', name: 'V-Mount 98 Wh', quantity: 4 }
  const { id: projectId } = createProject({ categories: [{ id: 'power', name: 'Power', items: [item] }] })
  // The first line has the id of the gear item, so its 160 gives way to the 4 of the gear list.
  // The typed line has no item there, and its 3 days come out as 1 piece.
  const lineItems = [
    { ...line, id: item.id, unit: 'Tag', quantity: 160 },
    { ...line, id: 'typed', unit: 'Tag', quantity: 3 },
  ]
  const note = deliverOrder({ quote: addQuote({ projectId, lineItems }) })
  expect(note?.lineItems?.map((one) => one.orderedQuantity)).toEqual([4, 1])
})
