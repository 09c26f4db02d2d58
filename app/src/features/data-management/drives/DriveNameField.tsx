/*
 * Edits the name of a drive through a draft, so the field may be empty for a while though the name
 * may not. Only text that is more than spaces is passed on, trimmed.
 */
import { useState } from 'react'
import { useTranslation } from '@/i18n'
import { TextField } from '@/shared/components'

interface DriveNameFieldProps {
  label: string
  onChange: (label: string) => void
}

/** A drive is never without a name, also while somebody types another one. */
export function DriveNameField({ label, onChange }: DriveNameFieldProps) {
  const { t } = useTranslation()
  // Null means that there is no draft and `label` shows. An empty draft is still a draft, hence
  // `??` and not `||`.
  const [typed, setTyped] = useState<string | null>(null)
  return (
    <TextField
      className="grow"
      aria-label={t('dataManagement.drives.name', 'Name of the drive')}
      maxLength={80}
      value={typed ?? label}
      onChange={(text) => {
        setTyped(text)
        if (text.trim()) onChange(text.trim())
      }}
      onBlur={() => setTyped(null)}
    />
  )
}
