import { choiceText } from '@/data/projects'
import { useTranslation } from '@/i18n'
import { type Option, Select } from '@/shared/components'

interface ChoiceSelectProps {
  label?: string
  'aria-label'?: string
  /** Texts, or ids with their English words. */
  options: readonly string[] | Readonly<Record<string, string>>
  /** Where the words of the ids stand in the dictionary. */
  textKey?: string
  value: string | undefined
  onChange: (value: string) => void
  /** What the choice of nothing is called. */
  none?: string
  className?: string
  /** Behind each choice, such as "fps". */
  unit?: string
}

/** A list from which one option is chosen, or none. */
export function ChoiceSelect({
  options,
  textKey,
  value = '',
  none,
  unit,
  className = '',
  ...rest
}: ChoiceSelectProps) {
  const { t } = useTranslation()
  const named = Array.isArray(options) ? undefined : (options as Readonly<Record<string, string>>)
  const values = named ? Object.keys(named) : (options as readonly string[])
  const textOf = (option: string) => {
    const english = named?.[option]
    if (english !== undefined) return t(`${textKey}.${option}`, english)
    return unit ? `${option} ${unit}` : choiceText(t, option)
  }
  const choices: Option[] = [...new Set(value ? [...values, value] : values)]
    .filter(Boolean)
    .map((option) => ({ value: option, label: textOf(option) }))
  const nothing = none ?? t('project.requirements.none', 'None')
  return (
    <Select
      {...rest}
      className={value ? className : `${className} is-none`}
      value={value || null}
      placeholder={nothing}
      options={[{ value: '', label: nothing }, ...choices]}
    />
  )
}
