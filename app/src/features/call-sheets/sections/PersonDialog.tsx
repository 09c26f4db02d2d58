import { useState } from 'react'
import { dietaryLabel } from '@/data/dietary'
import { useTranslation } from '@/i18n'
import { Button, Dialog, TextField, ToggleSwitch } from '@/shared/components'
import { normalizeDietaryProfile } from '@/shared/utils/dietaryProfile'
import type { CrewMember } from '@/types'

interface PersonDialogProps {
  /** Whom to change; nobody: a new person. */
  person?: CrewMember
  onSave: (person: Omit<CrewMember, 'id'>, isOnlyToday: boolean) => void
  onClose: () => void
}

const wordsOf = (text: string) => text.split(',').map((word) => word.trim())

/** Somebody of the crew: how to reach them, and what they eat. */
export function PersonDialog({ person, onSave, onClose }: PersonDialogProps) {
  const { t } = useTranslation()
  const known = normalizeDietaryProfile(person?.dietary)
  const [name, setName] = useState(person?.name ?? '')
  const [role, setRole] = useState(person?.role ?? '')
  const [phone, setPhone] = useState(person?.phone ?? '')
  const [email, setEmail] = useState(person?.email ?? '')
  const [diets, setDiets] = useState(known?.diets.map((key) => dietaryLabel(key, 'diet', t)).join(', ') ?? '')
  const [allergies, setAllergies] = useState(
    known?.allergies.map((key) => dietaryLabel(key, 'allergy', t)).join(', ') ?? '',
  )
  const [notes, setNotes] = useState(known?.notes ?? '')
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
        const dietary = normalizeDietaryProfile({
          diets: wordsOf(diets),
          allergies: wordsOf(allergies),
          notes,
        })
        onSave(
          {
            name: name.trim(),
            role: role.trim(),
            phone: phone.trim(),
            email: email.trim(),
            // Without an answer of their own, that of the address book counts.
            dietary: dietary ?? undefined,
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
        <TextField
          label={t('callSheet.crew.diets', 'Diets')}
          placeholder={t('callSheet.crew.dietsExample', 'vegan, halal')}
          value={diets}
          onChange={setDiets}
          {...plain}
        />
        <TextField
          label={t('callSheet.crew.allergies', 'Allergies and intolerances')}
          placeholder={t('callSheet.crew.allergiesExample', 'peanuts, gluten')}
          value={allergies}
          onChange={setAllergies}
          {...plain}
        />
        <TextField
          className="wide"
          label={t('callSheet.crew.cateringNotes', 'For catering')}
          value={notes}
          onChange={setNotes}
          {...plain}
        />
      </div>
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
