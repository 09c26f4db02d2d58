import { useState } from 'react'
import { offloadLimits } from '@/data/data-management'
import { useTranslation } from '@/i18n'
import { Checkbox, TextField } from '@/shared/components'

interface MixerOverrideToggleProps {
  value: string | null
  onChange: (name: string | null) => void
  disabled?: boolean
}

/** Somebody else mixes on this day alone. */
export function MixerOverrideToggle({ value, onChange, disabled = false }: MixerOverrideToggleProps) {
  const { t } = useTranslation()
  const [isOn, setIsOn] = useState(value !== null)
  return (
    <>
      <Checkbox
        checked={isOn || value !== null}
        disabled={disabled}
        onChange={(checked) => {
          setIsOn(checked)
          if (!checked) onChange(null)
        }}
      >
        {t('dataManagement.shooting.sound.override', 'Somebody else today')}
      </Checkbox>
      {(isOn || value !== null) && (
        <TextField
          aria-label={t('dataManagement.shooting.sound.overrideName', 'Sound mixer today')}
          placeholder={t('dataManagement.shooting.sound.overrideName', 'Sound mixer today')}
          maxLength={offloadLimits.mixerName}
          value={value}
          disabled={disabled}
          onChange={(name) => onChange(name || null)}
        />
      )}
    </>
  )
}
