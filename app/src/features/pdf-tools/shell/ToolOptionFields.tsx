/*
 * Turns the options of a tool into form fields, and judges whether the filled form is enough to
 * start. All values sit in one record keyed by option id, which the caller owns; a field reports
 * its new value, and the form passes on a changed copy of the whole record. Drawing and judging
 * both ask `isShown`, so a hidden option is neither drawn nor demanded, though its value stays in
 * the record.
 */
import { findMissingPages, type PdfTool, parsePageRange, type ToolOption } from '@/data/pdf-tools'
import { useTranslation } from '@/i18n'
import { Field, NumberInput, Segmented, Select, TextField, ToggleSwitch } from '@/shared/components'
import { PasswordField } from '@/shared/components/PasswordField'
import { RangeSlider } from '@/shared/components/RangeSlider'
import { ColorField } from './ColorField'
import { FilesField } from './FilesField'
import { PictureField } from './PictureField'

interface OptionFieldProps {
  option: ToolOption
  value: unknown
  onChange: (value: unknown) => void
  pageCount: number | undefined
}

function OptionField({ option, value, onChange, pageCount }: OptionFieldProps) {
  const { t, locale } = useTranslation()
  const label = option.label(t)
  const hint = option.hint?.(t)
  if (option.kind === 'switch') {
    return (
      <div className="grid gap-1">
        <ToggleSwitch label={label} checked={Boolean(value)} onChange={() => onChange(!value)} />
        {hint && <p className="secondary">{hint}</p>}
      </div>
    )
  }
  if (option.kind === 'choice') {
    const choices = option.choices.map((choice) => ({ value: choice.value, label: choice.label(t) }))
    // Up to three choices stand side by side; from four on they go into a list.
    return choices.length < 4 ? (
      <Segmented label={label} value={String(value)} onChange={onChange} segments={choices} />
    ) : (
      <Select label={label} hint={hint} value={String(value)} onChange={onChange} options={choices} />
    )
  }
  if (option.kind === 'color') return <ColorField {...{ label, option, onChange }} value={String(value)} />
  if (option.kind === 'picture')
    return <PictureField label={label} picture={value as File | null} onChange={onChange} />
  // Nothing is drawn for this kind here, yet `lacksOption` still demands at least one entry in its
  // value.
  if (option.kind === 'byHand') return null
  if (option.kind === 'files')
    return <FilesField label={label} files={value as readonly File[]} onChange={onChange} />
  // A degree sign follows the number directly, as in `90°`; other units come after a no-break
  // space, so that number and unit aren't torn apart.
  if (option.kind === 'number' && option.isScale) {
    return (
      <RangeSlider
        label={label}
        min={option.min}
        max={option.max}
        value={value as number}
        text={`${(value as number).toLocaleString(locale)}${option.unit?.(t) === '°' ? '' : '\u00a0'}${option.unit?.(t) ?? ''}`}
        onChange={onChange}
      />
    )
  }
  // For an optional number 0 means that nothing was given, so it is drawn as an empty field.
  if (option.kind === 'number') {
    return (
      <Field label={label} hint={hint}>
        {(control) => (
          <span className="ui-field">
            <NumberInput
              {...control}
              min={option.min}
              max={option.max}
              inputMode="decimal"
              value={option.isOptional ? (value as number) || '' : (value as number)}
              onChange={({ target }) => {
                // An emptied field yields NaN. An optional number turns that into 0; a required
                // one ignores it, so the values keep the last real number.
                if (option.isOptional) onChange(target.valueAsNumber || 0)
                else if (!Number.isNaN(target.valueAsNumber)) onChange(target.valueAsNumber)
              }}
            />
            {option.unit && <span className="muted">{option.unit(t)}</span>}
          </span>
        )}
      </Field>
    )
  }
  // The kinds that remain are all edited as text.
  const text = String(value)
  if (option.kind === 'password') {
    return (
      <PasswordField
        label={label}
        hint={hint}
        kind={option.isNew ? 'new' : 'current'}
        value={text}
        onChange={onChange}
      />
    )
  }
  if (option.kind === 'text') return <TextField label={label} hint={hint} value={text} onChange={onChange} />
  // Only page ranges get this far. Until the page count is known, no page is called missing.
  const missing = pageCount ? findMissingPages(text, pageCount) : []
  return (
    <TextField
      label={label}
      hint={hint}
      placeholder={option.isNeeded || option.isExtra ? '1-3, 5' : t('pdfTools.allPages', 'All')}
      inputMode="text"
      value={text}
      onChange={onChange}
      error={
        missing.length > 0 &&
        t('pdfTools.noSuchPage', 'Page {page} doesn’t exist', { page: missing.join(', ') })
      }
    />
  )
}

interface ToolOptionFieldsProps {
  tool: PdfTool
  values: Readonly<Record<string, unknown>>
  onChange: (values: Record<string, unknown>) => void
  /** How many pages the chosen file has, once that is known. */
  pageCount?: number
}

/** The form of a tool, made from its options. */
export function ToolOptionFields({ tool, values, onChange, pageCount }: ToolOptionFieldsProps) {
  // An option without `isShown` is always drawn. The condition sees all values, so one option can
  // depend on another.
  return Object.entries(tool.options)
    .filter(([, { isShown }]) => isShown?.(values) ?? true)
    .map(([id, option]) => (
      <OptionField
        key={id}
        option={option}
        value={values[id]}
        onChange={(value) => onChange({ ...values, [id]: value })}
        pageCount={pageCount}
      />
    ))
}

/** Whether something that a tool can't do without is still empty. */
export const lacksOption = (
  tool: PdfTool,
  values: Readonly<Record<string, unknown>>,
  pageCount = Number.POSITIVE_INFINITY,
): boolean =>
  Object.entries(tool.options).some(([id, option]) => {
    if (option.isShown && !option.isShown(values)) return false
    if (option.kind === 'picture') return !values[id]
    // Both kinds hold lists, and `length` is read without a check, so their values must be lists
    // from the start.
    if (option.kind === 'files' || option.kind === 'byHand') return !(values[id] as readonly unknown[]).length
    const value = String(values[id] ?? '')
    // Blanks count in a password: a single space is one, while the same space in a text field
    // counts as empty.
    const text = option.kind === 'password' ? value : value.trim()
    if (option.kind === 'text' || option.kind === 'password') return option.isNeeded && !text
    // Switches, choices, colors and numbers never hold up the start. A page range that isn't
    // needed may be empty, but once something is typed it has to pass the next check.
    if (option.kind !== 'pages' || (!option.isNeeded && !text)) return false
    // At least one page must come out. The cap replaces an unknown, infinite count with a finite
    // bound: 12 pages stay 12, no count becomes 100,000.
    return !parsePageRange(text, Math.min(pageCount, 100_000)).length
  })
