import { useState } from 'react'
import { entityIds } from '@/data/collab/fieldGroups/entityIds'
import { useTranslation } from '@/i18n'
import { Button, Dialog, TextField, ToggleSwitch } from '@/shared/components'
import { CoEdited } from '@/shared/components/collab/CoEdited'
import { DietaryFields } from '@/shared/components/DietaryFields'
import { normalizeDietaryProfile } from '@/shared/utils/dietaryProfile'
import type { CrewMember, DietaryProfile } from '@/types'

interface PersonDialogProps {
  /** Whom to change; nobody: a new person. */
  person?: CrewMember
  onSave: (person: Omit<CrewMember, 'id'>, isOnlyToday: boolean) => void
  onClose: () => void
}

/** Somebody of the crew: how to reach them, and what they eat. */
export function PersonDialog({ person, onSave, onClose }: PersonDialogProps) {
  const { t } = useTranslation()
  const known = normalizeDietaryProfile(person?.dietary)
  const [name, setName] = useState(person?.name ?? '')
  const [role, setRole] = useState(person?.role ?? '')
  const [phone, setPhone] = useState(person?.phone ?? '')
  const [email, setEmail] = useState(person?.email ?? '')
  const [dietary, setDietary] = useState<DietaryProfile | undefined>(known ?? undefined)
  const [isOnlyToday, setIsOnlyToday] = useState(true)
  const title = person ? t('callSheet.crew.edit', 'Edit person') : t('callSheet.crew.add', 'Add person')
  const plain = { autoComplete: 'off' }
  return (
    <Dialog
      isOpen
      title={title}
      onClose={onClose}
      onSubmit={() => {
        if (!name.trim()) return
        onSave(
          {
            name: name.trim(),
            role: role.trim(),
            phone: phone.trim(),
            email: email.trim(),
            // Without an answer of their own, that of the address book counts.
            dietary,
          },
          isOnlyToday,
        )
        onClose()
      }}
      actions={
        <>
          <Button onClick={onClose}>{t('ui.cancel', 'Cancel')}</Button>
          <Button
            variant="primary"
            type="submit"
            disabledReason={name.trim() ? undefined : t('callSheet.crew.needsName', 'Write the name first.')}
          >
            {person ? t('callSheet.crew.save', 'Save') : t('callSheet.crew.addShort', 'Add')}
          </Button>
        </>
      }
    >
      <CoEdited id={person ? entityIds.crewMember(person.id) : null}>
        <div className="sheet-fields is-wide">
          <TextField label={t('callSheet.crew.name', 'Name')} value={name} onChange={setName} {...plain} />
          <TextField label={t('callSheet.crew.role', 'Role')} value={role} onChange={setRole} {...plain} />
          <TextField
            label={t('callSheet.crew.phone', 'Phone')}
            type="tel"
            value={phone}
            onChange={setPhone}
            {...plain}
          />
          <TextField
            label={t('callSheet.crew.email', 'E-mail')}
            type="email"
            value={email}
            onChange={setEmail}
            {...plain}
          />
          <DietaryFields profile={dietary} onChange={setDietary} />
        </div>
      </CoEdited>
      {!person && (
        <ToggleSwitch
          label={t('callSheet.crew.onlyToday', 'Only on this day')}
          checked={isOnlyToday}
          onChange={() => setIsOnlyToday(!isOnlyToday)}
        />
      )}
    </Dialog>
  )
}
