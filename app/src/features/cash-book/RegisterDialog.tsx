/*
 * Adds a new till or edits an existing one, depending on whether a register is passed in. The
 * draft starts from the register or from defaults, check holds back bad input, and save trims the
 * name and calls the matching core function. Once a till has entries, its opening balance and day
 * are no longer offered for editing.
 */
import { addCashRegister, editCashRegister, entriesOf } from '@/core/cashbook'
import type { CashRegister } from '@/data/records/cashRegisters'
import { useTranslation } from '@/i18n'
import { FormDialog, TextField } from '@/shared/components'
import { AmountField } from '@/shared/components/AmountField'
import { DayField } from '@/shared/components/DayField'
import { FieldGrid } from '@/shared/components/FieldGrid'
import { useDraft } from '@/shared/hooks/forms/useDraft'
import { useToday } from '@/shared/hooks/ui/useToday'

interface RegisterDialogProps {
  /** The register to edit; without one the dialog adds a new one. */
  register?: CashRegister | undefined
  onClose: () => void
}

export function RegisterDialog({ register, onClose }: RegisterDialogProps) {
  const { t } = useTranslation()
  const today = useToday()
  // A single entry is enough to fix the opening values, because the balances of the ledger are
  // built on them. A new till is never begun, so it shows both fields.
  const isBegun = register !== undefined && entriesOf(register.id).length > 0
  const form = useDraft(
    {
      id: register?.id ?? 'new',
      name: register?.name ?? '',
      openingBalance: register?.openingBalance ?? (0 as number | null),
      openingBalanceDate: register?.openingBalanceDate ?? today,
    },
    {
      name: 'cashRegister',
      // Each key gives false when its field is fine, or the message to show. An emptied amount is
      // null, and Number(null) is 0, so it passes; -5 is refused. A name of spaces only trims to
      // an empty string and is refused.
      check: ({ name, openingBalance, openingBalanceDate }) => ({
        name: !name.trim() && t('kassenbuch.registers.needsName', 'Write a name, such as Main till.'),
        openingBalance:
          Number(openingBalance) < 0 && t('kassenbuch.registers.belowZero', 'A till holds nothing or more.'),
        openingBalanceDate: !openingBalanceDate && t('kassenbuch.needs.day', 'Choose the day.'),
      }),
      // The id serves the draft alone and is taken out, so it never reaches the record as a field.
      // For a begun till the hidden opening values are still in the draft and are written back as
      // they were.
      save: (_, { id: __, openingBalance, ...values }) => {
        const fields = { ...values, name: values.name.trim(), openingBalance: openingBalance ?? 0 }
        // A register decides between edit and add, not the id of the draft, which is just 'new'
        // when there is no register.
        if (register) editCashRegister(register.id, fields)
        else addCashRegister(fields)
      },
    },
  )
  const { field } = form
  return (
    <FormDialog
      form={form}
      title={
        register ? t('kassenbuch.registers.edit', 'Edit till') : t('kassenbuch.registers.add', 'Add till')
      }
      onClose={onClose}
    >
      <FieldGrid>
        <TextField
          className="whole"
          label={t('kassenbuch.registers.name', 'Name')}
          autoFocus={!register}
          {...field('name')}
        />
        {isBegun ? (
          <p className="whole secondary">
            {t(
              'kassenbuch.registers.begun',
              'What was in it at first stands now: all balances begin with it.',
            )}
          </p>
        ) : (
          <>
            <AmountField
              label={t('kassenbuch.registers.opening', 'In it at first')}
              suffix="€"
              {...field('openingBalance')}
            />
            <DayField label={t('kassenbuch.registers.openingDay', 'On')} {...field('openingBalanceDate')} />
          </>
        )}
      </FieldGrid>
    </FormDialog>
  )
}
