/*
 * Lists the order confirmations of the company in scope, creates them from accepted quotes and
 * finalizes drafts. The loaded records are filtered and sorted here, while OrderPaperList does the
 * searching and grouping and asks back for the panel of the open one. Creating leads straight to
 * the editor page of the new order. FinalizeOrder is exported because that page opens the same
 * dialog.
 */
import { useMemo, useState } from 'react'
import { useNavigate } from 'react-router'
import { useCompanyScope } from '@/core/companies'
import { confirmOrder, finalizeOrderConfirmation, generateOrderConfirmationPdf } from '@/core/order-papers'
import { useLoaded, useRecord } from '@/core/records'
import { freeLinesOf } from '@/data/invoices'
import { sortOrderConfirmations } from '@/data/order-papers'
import { quoteIdOf, textIdsOf } from '@/data/quotes'
import { customerQuotes } from '@/data/records/customerQuotes'
import { type OrderConfirmation, orderConfirmations } from '@/data/records/orderConfirmations'
import { type Translate, useTranslation } from '@/i18n'
import { Button, ButtonLink } from '@/shared/components'
import type { ListColumn } from '@/shared/components/ListPage'
import { FreeLinesNotice, formatSum } from '@/shared/components/sales'
import { formatCurrency } from '@/shared/utils/currency'
import { currencyUnit } from '@/shared/utils/readAmount'
import { ChooseSourceDialog } from './ChooseSourceDialog'
import { FinalizeDialog } from './FinalizeDialog'
import { OrderPaperList } from './OrderPaperList'
import { PaperPanel } from './PaperPanel'
import { paperColumns } from './paperColumns'
import { useDownload } from './useDownload'

/**
 * Defined once outside the component, since the search in OrderPaperList is memoized on it and
 * would be rebuilt with each new function.
 */
const numberOf = ({ orderConfirmationNumber }: OrderConfirmation) => orderConfirmationNumber ?? ''
/**
 * Built from the id and not the number, so a draft without a number can be opened too.
 */
const addressOf = ({ id }: OrderConfirmation) => `/accounting/order-confirmations/${id}`

/**
 * Needs the locale besides the translations, because the totals are formatted with it. The memo in
 * the component therefore depends on both.
 */
const columnsOf = (t: Translate, locale: string): readonly ListColumn<OrderConfirmation>[] => {
  const { number, customer, subject, status, day } = paperColumns<OrderConfirmation>(t, {
    numberOf,
    // The day column shows the date of issue, where delivery notes show the day of delivery.
    dayOf: ({ issueDate }) => issueDate,
  })
  return [
    number,
    customer,
    subject,
    status,
    day,
    {
      id: 'total',
      label: t('invoices.filter.total', 'Total'),
      width: 120,
      isNumber: true,
      onPhone: 'end',
      // A missing total is shown as a sum of 0. The unit is added apart from the number, so
      // formatSum has to give the bare amount.
      cell: ({ total = 0, currency }) => `${formatSum(total, locale)} ${currencyUnit(currency)}`,
    },
  ]
}

/** All order confirmations of a company. Each begins with a quote that was accepted. */
export default function OrderConfirmationsRoute() {
  const { t, locale } = useTranslation()
  const navigate = useNavigate()
  const download = useDownload()
  const { scope } = useCompanyScope()
  const all = useLoaded(orderConfirmations)
  const quotes = useLoaded(customerQuotes)
  // Archived orders are dropped before sorting, so they count in none of the list's parts.
  const papers = useMemo(
    () => sortOrderConfirmations(scope(all).filter(({ archivedAt }) => !archivedAt)),
    [scope, all],
  )
  const columns = useMemo(() => columnsOf(t, locale), [t, locale])
  const [isCreating, setIsCreating] = useState(false)
  // Despite its name, this is the order whose finalize dialog is open, and null when there is
  // none. The panel sets it only for drafts, with a missing status counting as one.
  const [finalized, setFinalized] = useState<OrderConfirmation | null>(null)
  const create = {
    label: t('orderPapers.confirmations.new', 'New order confirmation'),
    onSelect: () => setIsCreating(true),
  }
  // Only accepted quotes that haven't been deleted can become an order. Unlike the delivery notes,
  // this page has no second kind of source.
  const sources = scope(quotes)
    .filter(({ status, deletedAt }) => status === 'accepted' && !deletedAt)
    .map((quote) => ({
      id: quote.id,
      number: quote.quoteNumber ?? '',
      customer: quote.customerSnapshot?.name ?? '',
      create: () => {
        // confirmOrder may give no order. Then the page stays where it is and the dialog learns of
        // it through false.
        const order = confirmOrder(quote)
        // Navigation has to wait for the new record, since its id forms the address.
        if (order) void navigate(addressOf(order))
        return !!order
      },
    }))
  return (
    <OrderPaperList
      tour="order-confirmations"
      title={t('navigation.pages.orderConfirmations', 'Order Confirmations')}
      papers={papers}
      address="confirmation"
      numberOf={numberOf}
      columns={columns}
      create={create}
      emptyTitle={t('orderPapers.confirmations.empty', 'No order confirmation yet')}
      emptyText={t('orderPapers.confirmations.emptyText', 'It confirms a quote that a customer accepted.')}
      detail={(order, close) => (
        <PaperPanel
          number={numberOf(order)}
          customer={order.customerSnapshot}
          status={order.status}
          lines={(order.lineItems ?? []).map(({ description = '' }) => description)}
          onClose={close}
          actions={
            <>
              {(order.status ?? 'draft') === 'draft' && (
                <Button onClick={() => setFinalized(order)}>
                  {t('orderPapers.finalize.action', 'Finalize')}
                </Button>
              )}
              <Button onClick={() => download(() => generateOrderConfirmationPdf(order))}>
                {t('orderPapers.export', 'Export PDF')}
              </Button>
              <ButtonLink to={addressOf(order)}>{t('orderPapers.open', 'Open')}</ButtonLink>
            </>
          }
        />
      )}
    >
      {isCreating && (
        <ChooseSourceDialog
          title={create.label}
          sources={sources}
          none={t(
            'orderPapers.confirmations.none',
            'No accepted quote waits for its confirmation. Confirm an order once a customer has accepted.',
          )}
          onClose={() => setIsCreating(false)}
        />
      )}
      {finalized && <FinalizeOrder order={finalized} onClose={() => setFinalized(null)} />}
    </OrderPaperList>
  )
}

/**
 * Adds to the shared dialog what is particular to an order: customer and total to compare, and a
 * notice of lines given away for free. No isEmpty is passed, so an order without lines isn't held
 * back here. The promise of finalizeOrderConfirmation goes back to FinalizeDialog, which closes on
 * success and reports a failure.
 */
export function FinalizeOrder({ order, onClose }: { order: OrderConfirmation; onClose: () => void }) {
  const { t } = useTranslation()
  // Without a customer name the dialog text is the amount alone; a missing total reads as 0 and a
  // missing currency as euros.
  const { id, customerSnapshot, total, currency } = order
  // A hook has to run on every render, so an order that names no quote still passes a string. The
  // quote is needed for the ids of its text lines, which cost nothing by nature and don't belong
  // in the notice.
  const quote = useRecord(customerQuotes, quoteIdOf(order) ?? '')
  return (
    <FinalizeDialog
      title={t('orderPapers.finalize.title', 'Finalize order confirmation')}
      text={[customerSnapshot?.name, formatCurrency(total ?? 0, currency ?? 'EUR')]
        .filter(Boolean)
        .join(', ')}
      agreement={t('orderPapers.finalize.agree', 'It gets a permanent number and can no longer be changed.')}
      run={() => finalizeOrderConfirmation(id)}
      onClose={onClose}
    >
      <FreeLinesNotice lines={freeLinesOf(order, textIdsOf(quote))} />
    </FinalizeDialog>
  )
}
