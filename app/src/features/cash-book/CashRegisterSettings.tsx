/*
 * Lists the tills of the current company scope with their balances and lets somebody archive,
 * restore, edit or add one. Archiving writes to the record at once, while editing and adding go
 * through a dialog that `edited` opens. The list is read from the records again, so a change shows
 * without being copied into local state.
 */
import { Archive, ArchiveRestore, Pencil, Plus } from 'lucide-react'
import { useState } from 'react'
import { editCashRegister } from '@/core/cashbook'
import { useCompanyScope } from '@/core/companies'
import { useLoaded, useRecords } from '@/core/records'
import { cashBalance } from '@/data/cashbook'
import { cashBookEntries } from '@/data/records/cashBookEntries'
import { type CashRegister, cashRegisters } from '@/data/records/cashRegisters'
import { useTranslation } from '@/i18n'
import { Badge, Button, IconButton } from '@/shared/components'
import { SettingsCard } from '@/shared/components/SettingsCard'
import { formatSum } from '@/shared/utils/readAmount'
import { RegisterDialog } from './RegisterDialog'

export default function CashRegisterSettings() {
  const { t, locale } = useTranslation()
  const { scope } = useCompanyScope()
  const registers = scope(useRecords(cashRegisters))
  const entries = useLoaded(cashBookEntries)
  // Null keeps the dialog closed, "new" opens it empty, and a register opens it for editing. The
  // dialog looks that register up again by id to get its present state, and falls back to the one
  // clicked if it has left the list.
  const [edited, setEdited] = useState<CashRegister | 'new' | null>(null)
  return (
    <SettingsCard title={t('kassenbuch.registers.title', 'Tills')}>
      {registers.map((register) => {
        // Archived tills stay in the list, as this is where they are put to use again. The same
        // button switches either way, with its icon and label taken from this flag.
        const isArchived = register.status === 'archived'
        return (
          <div key={register.id} className="settings-row">
            <span className="grow">
              {register.name} {isArchived && <Badge>{t('kassenbuch.registers.archived', 'Archived')}</Badge>}
              <small className="muted">{formatSum(cashBalance(register, entries), locale)} €</small>
            </span>
            <IconButton
              icon={isArchived ? ArchiveRestore : Archive}
              label={
                isArchived
                  ? t('kassenbuch.registers.restore', 'Use again')
                  : t('kassenbuch.registers.archive', 'Archive till')
              }
              onClick={() => editCashRegister(register.id, { status: isArchived ? 'active' : 'archived' })}
            />
            <IconButton
              icon={Pencil}
              label={t('kassenbuch.registers.edit', 'Edit till')}
              onClick={() => setEdited(register)}
            />
          </div>
        )
      })}
      <div className="settings-row">
        <Button icon={Plus} onClick={() => setEdited('new')}>
          {t('kassenbuch.registers.add', 'Add till')}
        </Button>
      </div>
      {edited && (
        <RegisterDialog
          register={edited === 'new' ? undefined : (registers.find(({ id }) => id === edited.id) ?? edited)}
          onClose={() => setEdited(null)}
        />
      )}
    </SettingsCard>
  )
}
