/*
 * Lists the disposals of one year in a table with their totals, for reading only. Rows and totals
 * both come ready from the summary that AssetsRoute computes, so the dialog follows the year
 * chosen there and calculates nothing itself.
 */
import { type AssetSummary, disposalReasonName } from '@/data/billing'
import { useTranslation } from '@/i18n'
import { Button, Dialog, Table } from '@/shared/components'
import { formatSum } from '@/shared/components/sales'
import { formatDate } from '@/shared/utils/dates'

/** What left the business in a year, and what that brought. */
export function DisposalsDialog({ summary, onClose }: { summary: AssetSummary; onClose: () => void }) {
  const { t, locale } = useTranslation()
  // The totals are not added up from the rows here. Their place in the footer depends on the order
  // of the columns: name, day and reason take the first three cells, then come proceeds, book
  // value and gain. A column that is added or moved needs the same change in the footer.
  const { year, disposals, disposalTotals } = summary
  const money = (amount: number) => formatSum(amount, locale)
  const title = t('assets.disposalsOf', 'Disposals {year}', { year })
  return (
    <Dialog
      isOpen
      width={720}
      title={title}
      onClose={onClose}
      actions={<Button onClick={onClose}>{t('ui.close', 'Close')}</Button>}
    >
      <Table
        label={title}
        columns={[
          { id: 'name', label: t('assets.column.name', 'Asset'), render: ({ name }) => name },
          {
            id: 'date',
            label: t('assets.disposal.date', 'Left on'),
            isExtra: true,
            render: ({ date }) => formatDate(date),
          },
          {
            id: 'reason',
            label: t('assets.disposal.reason', 'Reason'),
            isExtra: true,
            render: ({ reason }) => disposalReasonName(t, reason),
          },
          {
            id: 'proceeds',
            label: t('assets.disposal.proceeds', 'Proceeds, net €'),
            isNumber: true,
            isExtra: true,
            // Blank for anything but a sale, so that a scrapped item does not look as if it had
            // been sold for 0.
            render: ({ reason, proceedsNet }) => (reason === 'sold' ? money(proceedsNet) : ''),
          },
          {
            id: 'value',
            label: t('assets.column.value', 'Book value €'),
            isNumber: true,
            render: ({ restbuchwert }) => money(restbuchwert),
          },
          {
            id: 'gain',
            label: t('assets.disposal.gain', 'Gain or loss €'),
            isNumber: true,
            // A loss keeps its minus sign here, unlike in DisposalDialog, where the wording says
            // it.
            render: ({ gainLoss }) => money(gainLoss),
          },
        ]}
        rows={disposals}
        footer={[
          t('assets.total', 'Total'),
          '',
          '',
          money(disposalTotals.proceedsNet),
          money(disposalTotals.restbuchwert),
          money(disposalTotals.gainLoss),
        ]}
      />
    </Dialog>
  )
}
