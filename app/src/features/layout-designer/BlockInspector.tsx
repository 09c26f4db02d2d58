/*
 * Builds the settings form of one block from data: a table keyed by block kind says which options
 * exist, and each option is drawn by the input that fits its kind. Nothing is stored here. Each
 * edit leaves as a small object holding only the changed property, and the owner merges it into
 * the block and passes the new block back in. Visibility and style follow the options as whole
 * nested objects, except for the kinds that take no part in them.
 */
import { useMemo } from 'react'
import type { DocKind, I18nText, LayoutBlock } from '@/data/pdf-templates'
import { unknownVariables, variableNames } from '@/data/pdf-templates/variables'
import { useTranslation } from '@/i18n'
import { Checkbox, Select, TextArea, ToggleSwitch } from '@/shared/components'
import { Fold } from '@/shared/components/Fold'
import { isRecord } from '@/shared/utils/plain'
import { type OptionField, optionFields } from './blockLabels'
import { StyleFields } from './StyleFields'
import { VisibilityFields } from './VisibilityFields'

interface BlockInspectorProps {
  block: LayoutBlock
  docKind: DocKind
  /**
   * Receives only the properties that change, such as { visibility }, so the receiver has to merge
   * them into the block rather than replace it.
   */
  onChange: (changes: object) => void
}

/** All settings of a part of the paper. */
export function BlockInspector({ block, docKind, onChange }: BlockInspectorProps) {
  const { t } = useTranslation()
  // A kind without an entry in the table gets an empty list, so the form then starts with the
  // visibility or style fields.
  const fields = useMemo(() => optionFields(t)[block.kind] ?? [], [t, block.kind])
  // Option names come from the table at run time, so the block is read as a plain record. The
  // values are therefore unknown, and OptionInput checks their type.
  const values = block as unknown as Record<string, unknown>
  return (
    <section className="grid gap-3">
      {fields.map((field) => (
        <OptionInput
          key={field.option}
          field={field}
          value={values[field.option]}
          onChange={(value) => onChange({ [field.option]: value })}
        />
      ))}
      {block.kind === 'watermark' && docKind === 'invoice' && (
        <p className="muted">
          {t(
            'layoutDesigner.noEInvoice',
            'Invoices with a watermark go out without the part that programs read.',
          )}
        </p>
      )}
      {fields.some(({ kind }) => kind === 'text') && (
        <Fold title={t('layoutDesigner.variables.title', 'Placeholders')}>
          <p className="muted">
            {t('layoutDesigner.variables.text', 'Each paper has its own value for these:')}
          </p>
          <ul className="muted">
            {variableNames.map((name) => (
              <li key={name}>
                <code>{`{{${name}}}`}</code>
              </li>
            ))}
          </ul>
        </Fold>
      )}
      {/* A layout with a watermark makes no e-invoices: one for some customers would cost all others theirs. */}
      {block.kind !== 'watermark' && (
        <VisibilityFields
          visibility={block.visibility ?? {}}
          hasLines={docKind !== 'mahnung'}
          onChange={(visibility) => onChange({ visibility })}
        />
      )}
      {block.kind !== 'watermark' && block.kind !== 'footer' && (
        <StyleFields style={block.style ?? {}} onChange={(style) => onChange({ style })} />
      )}
    </section>
  )
}

interface OptionInputProps {
  field: OptionField
  value: unknown
  onChange: (value: unknown) => void
}

/**
 * Picks the input by field.kind with early returns; whatever is not a switch, a choice or a list
 * of columns ends up as the pair of German and English texts.
 */
function OptionInput({ field, value, onChange }: OptionInputProps) {
  const { t } = useTranslation()
  const { label } = field
  // Only a real true counts as on: a missing value shows as off, and the first click stores true.
  if (field.kind === 'switch')
    return <ToggleSwitch label={label} checked={value === true} onChange={() => onChange(value !== true)} />
  if (field.kind === 'choice') {
    return (
      <Select
        label={label}
        value={typeof value === 'string' ? value : null}
        onChange={onChange}
        options={Object.entries(field.choices).map(([name, text]) => ({ value: name, label: text }))}
      />
    )
  }
  if (field.kind === 'columns') {
    // A value that is not a list reads as no column chosen.
    const chosen: string[] = Array.isArray(value) ? value : []
    const order = Object.keys(field.choices)
    // Adding a column rebuilds the list in the order of field.choices, not in the order of clicks:
    // with choices a, b, c and [c] chosen, ticking a gives [a, c]. Removing one only filters the
    // stored list.
    const toggle = (name: string) =>
      onChange(
        chosen.includes(name)
          ? chosen.filter((one) => one !== name)
          : order.filter((one) => one === name || chosen.includes(one)),
      )
    return (
      <fieldset className="grid gap-2">
        <legend className="cap">{label}</legend>
        {order.map((name) => (
          <Checkbox key={name} checked={chosen.includes(name)} onChange={() => toggle(name)}>
            {field.choices[name]}
          </Checkbox>
        ))}
      </fieldset>
    )
  }
  // Each language is written back over a copy of this object, so editing the German text keeps the
  // English one.
  const texts: I18nText = isRecord(value) ? value : {}
  // With no unknown names the join gives an empty string, which is returned as it is and stands
  // for no error.
  const faultIn = (text: string | undefined) => {
    const names = unknownVariables(text).join(', ')
    return names && t('layoutDesigner.variables.unknown', 'Prints nothing: {names}', { names })
  }
  return (
    <>
      <TextArea
        label={t('layoutDesigner.inGerman', '{label} in German', { label })}
        value={texts.de}
        error={faultIn(texts.de)}
        onChange={(de) => onChange({ ...texts, de })}
      />
      <TextArea
        label={t('layoutDesigner.inEnglish', '{label} in English', { label })}
        value={texts.en}
        error={faultIn(texts.en)}
        onChange={(en) => onChange({ ...texts, en })}
      />
    </>
  )
}
