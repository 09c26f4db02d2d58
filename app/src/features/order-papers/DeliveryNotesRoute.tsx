/*
 * Shows the delivery notes of the company in scope and takes each one from draft through delivered
 * to returned. The loaded notes lose those out of scope and the archived ones, are sorted and go
 * to OrderPaperList, which calls back for the panel of the open note. A button in that panel only
 * stores the wanted step in state; FinalizeNote or the confirm dialog then carries it out. New
 * notes start from sent order confirmations or accepted quotes, which are offered together in
 * ChooseSourceDialog.
 */
import { useMemo, useState } from 'react'
import { useCompanyScope } from '@/core/companies'
import { deliverOrder, generateDeliveryNotePdf, markDelivered, markReturned } from '@/core/order-papers'
import { useLoaded } from '@/core/records'
import { sortDeliveryNotes } from '@/data/order-papers'
import { customerQuotes } from '@/data/records/customerQuotes'
import { type DeliveryNote, deliveryNotes } from '@/data/records/deliveryNotes'
import { orderConfirmations } from '@/data/records/orderConfirmations'
import { type Translate, useTranslation } from '@/i18n'
import { Button, ConfirmDialog } from '@/shared/components'
import type { ListColumn } from '@/shared/components/ListPage'
import { ChooseSourceDialog, type PaperSource } from './ChooseSourceDialog'
import { FinalizeNote } from './FinalizeNote'
import { OrderPaperList } from './OrderPaperList'
import { PaperPanel } from './PaperPanel'
import { paperColumns } from './paperColumns'
import { useDownload } from './useDownload'

/**
 * Stands outside the component so that its identity stays the same between renders: OrderPaperList
 * memoizes its search on this function. A note without a number yields an empty string, which the
 * list replaces with the customer's name.
 */
const numberOf = ({ deliveryNoteNumber }: DeliveryNote) => deliveryNoteNumber ?? ''

const columnsOf = (t: Translate): readonly ListColumn<DeliveryNote>[] => {
  const { number, customer, subject, status, day } = paperColumns<DeliveryNote>(t, {
    numberOf,
    // The day column follows the delivery and not the creation of the note.
    dayOf: ({ deliveredAt }) => deliveredAt,
  })
  return [
    number,
    customer,
    subject,
    status,
    { ...day, onPhone: 'end' },
    {
      id: 'items',
      label: t('orderPapers.items', 'Items'),
      width: 90,
      isNumber: true,
      // The default covers notes without any lines, which show 0. It counts lines, not pieces: one
      // line of 5 stands counts as 1.
      cell: ({ lineItems = [] }) => String(lineItems.length),
    },
  ]
}

/**
 * Holds the note as it was when the button was pressed, together with what is to happen to it. One
 * value for both means that a step can't be pending without its note.
 */
type Step = { name: 'finalize' | 'deliver' | 'return'; note: DeliveryNote }

/** All delivery notes of a company: what went out, and what is back. */
export default function DeliveryNotesRoute() {
  const { t } = useTranslation()
  const download = useDownload()
  const { scope } = useCompanyScope()
  const all = useLoaded(deliveryNotes)
  const orders = useLoaded(orderConfirmations)
  const quotes = useLoaded(customerQuotes)
  // Filtering comes before sorting, so archived notes reach neither the list nor the counts that
  // OrderPaperList takes from these papers.
  const papers = useMemo(
    () => sortDeliveryNotes(scope(all).filter(({ archivedAt }) => !archivedAt)),
    [scope, all],
  )
  const columns = useMemo(() => columnsOf(t), [t])
  const [isCreating, setIsCreating] = useState(false)
  const [step, setStep] = useState<Step | null>(null)
  // Clearing the step closes whichever dialog is open, since both derive their visibility from it.
  const close = () => setStep(null)
  const create = {
    label: t('orderPapers.notes.new', 'New delivery note'),
    onSelect: () => setIsCreating(true),
  }
  const lending = { to: '/subrentals', label: t('navigation.pages.subrentals', 'Sub-Rentals') }
  const deliver = t('orderPapers.notes.deliver', 'Mark delivered')
  const back = t('orderPapers.notes.back', 'Mark returned')
  // Orders come before quotes, each reduced to the same shape so that the dialog needn't know
  // which kind it offers. An order has to be exactly 'sent', so drafts, pending and acknowledged
  // ones don't appear. A quote has to be accepted and not deleted.
  const sources: PaperSource[] = [
    ...scope(orders)
      .filter(({ status }) => status === 'sent')
      .map((order) => ({
        id: order.id,
        number: order.orderConfirmationNumber ?? '',
        customer: order.customerSnapshot?.name ?? '',
        kind: t('navigation.pages.orderConfirmation', 'Order Confirmation'),
        // Tells the dialog only whether a note came about; the note itself isn't passed on, and
        // this page doesn't open it.
        create: () => !!deliverOrder({ order }),
      })),
    ...scope(quotes)
      .filter(({ status, deletedAt }) => status === 'accepted' && !deletedAt)
      .map((quote) => ({
        id: quote.id,
        number: quote.quoteNumber ?? '',
        customer: quote.customerSnapshot?.name ?? '',
        kind: t('navigation.pages.quote', 'Quote'),
        create: () => !!deliverOrder({ quote }),
      })),
  ]
  // Gives the one step that a note may take next, with its button label, or null for no button. A
  // missing status counts as a draft. So undefined leads to 'finalize', 'sent' to 'deliver' and
  // 'delivered' to 'return', while 'pending' and 'returned' offer nothing. Steps can't be skipped
  // this way.
  const nextOf = (note: DeliveryNote): [Step['name'], string] | null => {
    const { status = 'draft' } = note
    if (status === 'draft') return ['finalize', t('orderPapers.finalize.action', 'Finalize')]
    if (status === 'sent') return ['deliver', deliver]
    return status === 'delivered' ? ['return', back] : null
  }
  return (
    <OrderPaperList
      tour="delivery-notes"
      title={t('navigation.pages.deliveryNotes', 'Delivery Notes')}
      papers={papers}
      address="note"
      numberOf={numberOf}
      columns={columns}
      create={create}
      emptyTitle={t('orderPapers.notes.empty', 'No delivery note yet')}
      emptyText={t('orderPapers.notes.emptyText', 'It says what you handed over, with a line to sign on.')}
      detail={(note, onClose) => {
        // The lines below show the delivered count where there is one, even if it is 0, and the
        // ordered count otherwise: 5 ordered and 3 delivered reads “3×”.
        const next = nextOf(note)
        return (
          <PaperPanel
            number={numberOf(note)}
            customer={note.customerSnapshot}
            status={note.status}
            lines={(note.lineItems ?? []).map(
              ({ description = '', orderedQuantity = 0, actualQuantityDelivered: delivered }) =>
                `${delivered ?? orderedQuantity}× ${description}`,
            )}
            onClose={onClose}
            actions={
              <>
                {next && <Button onClick={() => setStep({ name: next[0], note })}>{next[1]}</Button>}
                <Button onClick={() => download(() => generateDeliveryNotePdf(note))}>
                  {t('orderPapers.export', 'Export PDF')}
                </Button>
              </>
            }
          />
        )
      }}
    >
      {isCreating && (
        <ChooseSourceDialog
          title={create.label}
          sources={sources}
          none={t(
            'orderPapers.notes.none',
            'Nothing can be delivered yet. A delivery note follows an accepted quote or a finalized order confirmation. That of your own gear is made under “{place}”.',
            { place: lending.label },
          )}
          elsewhere={lending}
          onClose={() => setIsCreating(false)}
        />
      )}
      {step?.name === 'finalize' && <FinalizeNote note={step.note} onClose={close} />}
      <ConfirmDialog
        isOpen={step?.name === 'deliver' || step?.name === 'return'}
        isBinding
        title={step?.name === 'return' ? back : deliver}
        message={
          step?.name === 'return'
            ? t('orderPapers.notes.backText', 'The gear is back. This cannot be undone.')
            : t('orderPapers.notes.deliverText', 'The gear is with the customer. This cannot be undone.')
        }
        confirmText={step?.name === 'return' ? back : deliver}
        onConfirm={() => {
          // Only 'deliver' and 'return' open this dialog, so whatever isn't 'return' means
          // delivered. The check for null is needed because the dialog stays mounted while no step
          // is pending.
          if (step) (step.name === 'return' ? markReturned : markDelivered)(step.note.id)
          close()
        }}
        onCancel={close}
      />
    </OrderPaperList>
  )
}
