import { saveAccount } from '@/core/ledger'
import { accountDefaultsForNumber, positions, type StatementPosition } from '@/data/accounting'
import { statementPositions } from '@/data/accounting/ledger'
import { useTranslation } from '@/i18n'
import { FormDialog, Select, TextField } from '@/shared/components'
import { FieldGrid } from '@/shared/components/FieldGrid'
import { useDraft } from '@/shared/hooks/forms/useDraft'
import type { Ledger } from '../useLedger'

interface AccountDialogProps {
  ledger: Ledger
  /** What was typed for the new account: its number, or its name. */
  name: string
  onCreated: (id: string) => void
  onClose: () => void
}

const options = Object.entries(statementPositions).map(([value, label]) => ({ value, label }))

export function AccountDialog({ ledger, name: typed, onCreated, onClose }: AccountDialogProps) {
  const { t } = useTranslation()
  const { model, companyId } = ledger
  const isNumber = /^\d+$/.test(typed)
  const form = useDraft(
    { number: isNumber ? typed : '', name: isNumber ? '' : typed, position: null as string | null },
    {
      name: 'ledgerAccount',
      check: ({ number, name }) => ({
        number: !/^\d{4}$/.test(number.trim())
          ? t('ledger.account.needsNumber', 'An account of the SKR04 has four digits.')
          : model.ownChart.some((account) => account.number === number.trim()) &&
            t('ledger.account.isKnown', 'This account is there already.'),
        name: !name.trim() && t('ledger.account.needsName', 'Write the name.'),
      }),
      save: (_, { number, name, position }) => {
        const place = (position ?? accountDefaultsForNumber(number).position) as StatementPosition
        const [type, normalBalance] = positions[place]
        onCreated(saveAccount({ number, name, position: place, type, normalBalance }, companyId).id)
      },
    },
  )
  const { field, values } = form
  return (
    <FormDialog
      form={form}
      title={t('ledger.account.new', 'New account')}
      action={t('ledger.account.add', 'Add account')}
      onClose={onClose}
    >
      <FieldGrid>
        <TextField
          label={t('ledger.account.number', 'Number')}
          inputMode="numeric"
          autoFocus
          {...field('number')}
        />
        <TextField label={t('ledger.column.name', 'Name')} {...field('name')} />
        <Select
          className="whole"
          label={t('ledger.column.position', 'Stands in')}
          options={options}
          {...field('position')}
          value={values.position ?? accountDefaultsForNumber(values.number).position}
        />
      </FieldGrid>
    </FormDialog>
  )
}
