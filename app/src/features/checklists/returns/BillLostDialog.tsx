import { roundMoney } from '@common/money'
import { useNavigate } from 'react-router'
import { billLostItems, type LostItem } from '@/core/damage-reports'
import { useRecords } from '@/core/records'
import type { ReturnRow } from '@/data/checklists'
import { getReplacementValue, hasEstimatedValue } from '@/data/insurance'
import { buildCreateFromSourceRoute } from '@/data/invoices'
import { ownedGear } from '@/data/records/ownedGear'
import { projects } from '@/data/records/projects'
import { useTranslation } from '@/i18n'
import { FormDialog, TextField } from '@/shared/components'
import { AmountField } from '@/shared/components/AmountField'
import { useDevicesById } from '@/shared/hooks/device/useListedGear'
import { useDraft } from '@/shared/hooks/forms/useDraft'
import { showToast } from '@/shared/services/showToast'
import { formatCurrency, getCurrencySign } from '@/shared/utils/currency'

interface BillLostDialogProps {
  projectId: string
  rows: readonly ReturnRow[]
  onBilled: (rowIds: readonly string[]) => void
  onClose: () => void
}

/** Names a price for what never came back; the next invoice of the project offers these lines. */
export function BillLostDialog({ projectId, rows, onBilled, onClose }: BillLostDialogProps) {
  const { t, tPlural, locale } = useTranslation()
  const navigate = useNavigate()
  const gear = useRecords(ownedGear)
  const devices = useDevicesById()
  const project = useRecords(projects).find(({ id }) => id === projectId)
  const ownedOf = ({ list, id }: ReturnRow) =>
    list === 'owned' ? gear.find((item) => item.id === id) : undefined
  const lostWith = (prices: Readonly<Record<string, number | null>>): LostItem[] =>
    rows.flatMap((row) => {
      const price = prices[row.id]
      return price && price > 0
        ? { rowId: row.id, name: row.name, quantity: row.quantity, price, ownedGearId: ownedOf(row)?.id }
        : []
    })
  const form = useDraft(
    {
      responsible: project?.projectRequirements?.productionCompany?.name || project?.client || '',
      prices: Object.fromEntries(
        rows.map((row) => {
          const owned = ownedOf(row)
          return [row.id, owned ? getReplacementValue(owned, devices) : null]
        }),
      ) as Record<string, number | null>,
    },
    {
      name: null,
      check: ({ prices }) => ({
        prices: !lostWith(prices).length && t('checklists.lost.needsPrice', 'Name at least one price.'),
      }),
      save(_, { prices, responsible }) {
        const lost = lostWith(prices)
        if (!project) return false
        billLostItems(project, lost, responsible.trim())
        onBilled(lost.map(({ rowId }) => rowId))
        showToast({
          type: 'success',
          message: tPlural('checklists.lost.waits', lost.length, {
            one: '{count} item waits for the next invoice of this project.',
            other: '{count} items wait for the next invoice of this project.',
          }),
          action: {
            label: t('checklists.lost.invoice', 'Create invoice'),
            onClick: () =>
              void navigate(buildCreateFromSourceRoute('invoice', { kind: 'project', sourceId: projectId })),
          },
        })
        return true
      },
    },
  )
  const { prices } = form.values
  /** Whether a price is still the catalogue's: the customer would pay what nobody has looked up. */
  const isEstimated = (row: ReturnRow) => {
    const owned = ownedOf(row)
    return (
      !!owned && hasEstimatedValue(owned, devices) && prices[row.id] === getReplacementValue(owned, devices)
    )
  }
  const total = roundMoney(lostWith(prices).reduce((sum, { price, quantity }) => sum + price * quantity, 0))
  const { error } = form.field('prices')
  return (
    <FormDialog
      form={form}
      title={t('checklists.lost.title', 'Invoice what is missing')}
      description={t(
        'checklists.lost.text',
        'Each item gets a damage report. What has no price is left out.',
      )}
      action={t('checklists.lost.action', 'Put on next invoice')}
      summary={t('checklists.lost.net', '{total} net', {
        total: formatCurrency(total, undefined, { locale }),
      })}
      onClose={onClose}
    >
      <TextField label={t('checklists.lost.who', 'Who pays')} {...form.field('responsible')} />
      {rows.map((row, index) => (
        <AmountField
          key={row.id}
          label={
            row.quantity === 1
              ? row.name
              : t('checklists.lost.each', '{count}× {name}, each', { count: row.quantity, name: row.name })
          }
          suffix={getCurrencySign(locale)}
          value={prices[row.id]}
          onChange={(price) => form.set((now) => ({ prices: { ...now.prices, [row.id]: price } }))}
          hint={isEstimated(row) && t('library.editor.valueEstimated', 'Estimated: it can be a third off.')}
          error={index === 0 && error}
        />
      ))}
    </FormDialog>
  )
}
