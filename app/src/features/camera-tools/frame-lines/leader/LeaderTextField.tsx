/*
 * Edits one text of the leader: its words, whether it is shown and how large it is. It keeps
 * nothing itself, and each control reports to its own callback, so hiding a text changes neither
 * words nor size.
 */
import { useTranslation } from '@/i18n'
import { TextField, ToggleSwitch } from '@/shared/components'
import { RangeSlider } from '@/shared/components/RangeSlider'
import { textSizes } from '../frameLineSetup'
import './LeaderTextField.css'

interface LeaderTextFieldProps {
  label: string
  value: string
  onChange: (text: string) => void
  /**
   * In pixels, as the slider's text says. The slider shares its bounds, 10 to 60, with the check
   * on stored sizes, so what it yields survives being read again.
   */
  size: number
  onSize: (size: number) => void
  isShown: boolean
  onToggle: () => void
}

/** A text on the leader. Its size is there while one is at it. */
export function LeaderTextField({
  label,
  value,
  onChange,
  size,
  onSize,
  isShown,
  onToggle,
}: LeaderTextFieldProps) {
  const { t } = useTranslation()
  return (
    <div className="leader-text">
      <TextField label={label} value={value} maxLength={64} onChange={onChange} />
      <ToggleSwitch
        aria-label={t('frameLineComposer.showOnLeader', '{name} on the leader', { name: label })}
        checked={isShown}
        onChange={onToggle}
      />
      <RangeSlider
        label={t('frameLineComposer.textSize', 'Text size')}
        min={textSizes[0]}
        max={textSizes[1]}
        value={size}
        text={`${size}px`}
        onChange={onSize}
      />
    </div>
  )
}
