/*
 * Shows one order confirmation, found by the id in the address, as an editable form or as a locked
 * record. The editor model decides whether it is read only and supplies the functions that change
 * it; the fields keep no copies of their own and show the record directly. The page's next action
 * depends on the same flag: finalizing while the order can be edited, going on to the invoice
 * afterwards. Wide screens also get a preview of the printed paper beside the form.
 */
import { computeTotals } from '@common/sales/totals'
import { ChevronLeft, ReceiptText, Stamp } from 'lucide-react'
import { memo, useState } from 'react'
import { useNavigate, useParams } from 'react-router'
import { collectOrderPaper, generateOrderConfirmationPdf } from '@/core/order-papers'
import { useRecord } from '@/core/records'
import { useCurrentUid } from '@/data/auth'
import { type OrderConfirmation, orderConfirmations } from '@/data/records/orderConfirmations'
import { useTranslation } from '@/i18n'
import { IconButton, Notice, SeoHead, TextArea, TextField } from '@/shared/components'
import { AfterFrame } from '@/shared/components/AfterFrame'
import { DayField } from '@/shared/components/DayField'
import { MissingRecord } from '@/shared/components/MissingRecord'
import { PageActions } from '@/shared/components/PageActions'
import { PaperPreview } from '@/shared/components/PaperPreview'
import { SignInButton } from '@/shared/components/SignInButton'
import {
  CustomerSection,
  EditorSection,
  LineTable,
  type PriceDisplay,
  PriceDisplayToggle,
  SalesEditor,
  TotalsSlate,
} from '@/shared/components/sales'
import { useTopLine } from '@/shared/contexts/topLine'
import { sayExported } from '@/shared/hooks/documents/exportFile'
import { usePageExport } from '@/shared/hooks/documents/usePageExport'
import { usePrinted } from '@/shared/hooks/documents/usePrinted'
import { useMediaQuery } from '@/shared/hooks/ui/useMediaQuery'
import { FinalizeOrder } from './OrderConfirmationsRoute'
import { OrderPaperStatus } from './OrderPaperStatus'
import { useOrderConfirmationEditorModel } from './useOrderConfirmationEditorModel'

/**
 * Used for the back button of the header and as the parent in the top line, so both lead to the
 * same list.
 */
const listAddress = '/accounting/order-confirmations'

/** The page of the order confirmation that the address names. */
export default function OrderConfirmationRoute() {
  const { t } = useTranslation()
  const { id = '' } = useParams()
  const order = useRecord(orderConfirmations, id)
  // The key makes React build a new editor when the id changes. Without it, the price display and
  // an open finalize dialog would carry over from one order to the next.
  return order ? (
    <OrderConfirmationEditor key={id} order={order} />
  ) : (
    <MissingRecord title={t('orderPapers.confirmations.missing', 'This order confirmation is not here')} />
  )
}

/** An order confirmation: as a form while it is a draft, from then on as it stands. */
function OrderConfirmationEditor({ order }: { order: OrderConfirmation }) {
  const { t } = useTranslation()
  const navigate = useNavigate()
  // Below this width the preview isn't rendered at all, rather than just hidden, so it costs
  // nothing there.
  const hasPaper = useMediaQuery('(min-width: 1280px)')
  // Phones get no header of their own here; name and parent reach them through useTopLine.
  const isPhone = useMediaQuery('(max-width: 767px)')
  const [display, setDisplay] = useState<PriceDisplay>('netto')
  const [isFinalizing, setIsFinalizing] = useState(false)
  // An order without a status counts as a draft, and one without a currency is shown in euros.
  const { status = 'draft', orderConfirmationNumber, customerSnapshot, currency = 'EUR' } = order
  // 'pending' means that finalizing was asked for but the number is still to come. The notice then
  // offers to sign in if there is no user.
  const isWaiting = status === 'pending'
  const uid = useCurrentUid()
  const { isReadOnly, billing, change, editLines } = useOrderConfirmationEditorModel(order)
  // Uses || so that an empty number falls back to the general name as well.
  const name = orderConfirmationNumber || t('navigation.pages.orderConfirmation', 'Order Confirmation')
  // Leaves out what is missing: number 12 and customer Nord give “12, Nord”, and without a
  // customer just “12”.
  const title = [name, customerSnapshot?.name].filter(Boolean).join(', ')
  // Without billing there is no next action once the order is locked. The address is looked up
  // when the action runs and not while rendering, because findAddress is awaited.
  const toInvoice = billing
    ? { label: billing.label, icon: ReceiptText, run: async () => void navigate(await billing.findAddress()) }
    : null
  // Here the customer comes first and the number is the subtitle, the reverse of the page title.
  // Without a customer both show the same name.
  useTopLine({ title: customerSnapshot?.name || name, subtitle: name, parent: listAddress })
  usePageExport({
    paper: {
      label: t('orderPapers.export', 'Export PDF'),
      make: async () => {
        // The message follows only a truthy result, so an export that yields nothing isn't
        // announced as done.
        if (await generateOrderConfirmationPdf(order)) sayExported()
      },
    },
    next: isReadOnly
      ? toInvoice
      : {
          label: t('orderPapers.finalize.action', 'Finalize'),
          icon: Stamp,
          // Only opens the dialog; the order changes once the user has agreed in FinalizeOrder.
          run: () => setIsFinalizing(true),
        },
  })
  return (
    <SalesEditor
      above={
        <>
          <SeoHead title={title} />
          {!isPhone && (
            <header className="head">
              <IconButton
                icon={ChevronLeft}
                label={t('navigation.pages.orderConfirmations', 'Order Confirmations')}
                onClick={() => void navigate(listAddress)}
              />
              <h1 className="clip">{title}</h1>
              <OrderPaperStatus isAlone status={status} />
              <span className="grow" />
              <PriceDisplayToggle value={display} onChange={setDisplay} />
              <div className="ui-page-actions">
                <PageActions />
              </div>
            </header>
          )}
          {isReadOnly && (
            <Notice actions={isWaiting && !uid && <SignInButton size="sm" />}>
              {isWaiting
                ? t('orderPapers.status.pending', 'Waiting for its number')
                : t('orderPapers.confirmations.locked', 'Finalized — read only')}
            </Notice>
          )}
        </>
      }
      figures={<TotalsSlate totals={computeTotals(order)} currency={currency} />}
      paper={hasPaper && <AfterFrame value={order}>{(settled) => <OrderPaper order={settled} />}</AfterFrame>}
      below={isFinalizing && <FinalizeOrder order={order} onClose={() => setIsFinalizing(false)} />}
    >
      <CustomerSection customer={customerSnapshot} />
      <LineTable
        lines={order.lineItems ?? []}
        onEdit={isReadOnly ? undefined : editLines}
        currency={currency}
        display={display}
        isTaxFree={(order.taxTreatment ?? 'standard') !== 'standard'}
      />
      <EditorSection title={t('orderPapers.confirmations.more', 'Reference, last day and notes')} isOpen>
        <div className="grid gap-3">
          <TextField
            label={t('orderPapers.confirmations.reference', 'Customer’s reference')}
            value={order.customerReference ?? ''}
            disabled={isReadOnly}
            onChange={(customerReference) => change({ customerReference })}
          />
          <DayField
            label={t('orderPapers.confirmations.validUntil', 'Valid until')}
            value={order.validUntil ?? ''}
            disabled={isReadOnly}
            onChange={(validUntil) => change({ validUntil })}
          />
          <TextArea
            label={t('orderPapers.confirmations.notes', 'Notes below the lines')}
            value={order.notes ?? ''}
            disabled={isReadOnly}
            onChange={(notes) => change({ notes })}
          />
        </div>
      </EditorSection>
    </SalesEditor>
  )
}

/** The paper as the customer gets it. */
const OrderPaper = memo(function OrderPaper({ order }: { order: OrderConfirmation }) {
  // The paper is set in the customer's language where the snapshot names one. The language of the
  // app is merely the fallback. Since the component is memoized, a change of price display or an
  // opened dialog doesn't render it again while the order stays the same object.
  const { locale } = useTranslation()
  // Preview and collect both draw on this value, so the collected paper matches the record on
  // screen.
  const printed = usePrinted(order)
  return (
    <div className="paper">
      <PaperPreview
        kind="orderConfirmation"
        content={printed}
        locale={order.customerSnapshot?.customerLanguage ?? locale}
        collect={async () => collectOrderPaper(printed.record, 'orderConfirmation')}
      />
    </div>
  )
})
