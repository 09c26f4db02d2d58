/*
 * Shows one attribute of a device as a row and picks the control by the draft and its input kind.
 * A draft that is no string gets the table of parts; a string gets a choice, a measure, a number
 * or a word field. The controls keep no copy of the draft: an edit goes up through onChange as a
 * complete new draft, either a string or the full list of parts. The parent has to hand it back in
 * entry before the change can be seen.
 */
import { Plus, X } from 'lucide-react'
import { useMemo } from 'react'
import { attributeLabel, getUnit, lengthUnitOf, SchemaLoader } from '@/data/devices'
import { type Translate, useTranslation } from '@/i18n'
import { Button, IconButton, Select, TextField, TypeaheadInput } from '@/shared/components'
import { LengthField } from '@/shared/components/LengthField'
import { WeightField } from '@/shared/components/WeightField'
import { useAttributeText } from '@/shared/hooks/device/useAttributeText'
import { oncePerPress } from '@/shared/hooks/ui/useSteadyPress'
import { classNames } from '@/shared/utils/classNames'
import { readQuantity } from '@/shared/utils/quantity'
import type { OpenRecord } from '@/types'
import { type DraftAttribute, hasBadNumber, withPartField } from '../logic/deviceDraft'

interface AttributeFieldProps {
  entry: DraftAttribute
  category: string
  onChange: (draft: DraftAttribute['draft']) => void
  onRemove: () => void
}

/** An attribute of a device, with the control that fits its value. */
export function AttributeField({ entry, category, onChange, onRemove }: AttributeFieldProps) {
  const { t } = useTranslation()
  // Only tables of parts have a draft that is no string. That test comes first below, so the
  // branches after it can treat draft as text.
  const { attribute, input, draft } = entry
  const label = attributeLabel(t, attribute)
  return (
    <li className="attribute" data-name={attribute.name}>
      <span className="label" aria-hidden="true">
        {label}
      </span>
      {typeof draft !== 'string' ? (
        <PartsField entry={entry} label={label} onChange={onChange} />
      ) : input === 'boolean' ? (
        <Select
          aria-label={label}
          value={draft}
          onChange={onChange}
          options={[
            { value: '', label: t('library.unknown', 'Not known') },
            { value: 'true', label: t('library.yes', 'Yes') },
            { value: 'false', label: t('library.no', 'No') },
          ]}
        />
      ) : input === 'number' && (attribute.name === 'weight_g' || lengthUnitOf(attribute.name)) ? (
        <MeasureField entry={entry} label={label} onChange={onChange} />
      ) : input === 'number' ? (
        <TextField
          aria-label={label}
          inputMode="decimal"
          value={draft}
          onChange={onChange}
          suffix={attribute.unit}
          error={hasBadNumber(entry) && t('library.editor.badNumber', 'Write a number, such as 12.5.')}
        />
      ) : (
        <WordField entry={entry} category={category} label={label} value={draft} onChange={onChange} />
      )}
      <IconButton
        icon={X}
        label={t('library.editor.removeAttribute', 'Remove {name}', { name: label })}
        onClick={onRemove}
      />
    </li>
  )
}

interface MeasureFieldProps extends Pick<AttributeFieldProps, 'entry' | 'onChange'> {
  label: string
}

/** A weight or a length, in the units of the user. The device keeps it as it was. */
function MeasureField({ entry: { attribute, draft }, label, onChange }: MeasureFieldProps) {
  // Both measure fields take the same props and differ only in their unit, so the props are built
  // once.
  const field = {
    'aria-label': label,
    value: readQuantity(String(draft)),
    // An emptied field reports null, which is kept as an empty draft. A real zero becomes "0", so
    // the two stay apart.
    onChange: (value: number | null) => onChange(value === null ? '' : String(value)),
  }
  // AttributeField sends only weight_g and attributes with a length unit here. Whatever has no
  // length unit is therefore the weight, in grams.
  const length = lengthUnitOf(attribute.name)
  return length ? <LengthField {...field} unit={length} /> : <WeightField {...field} unit="g" />
}

/** A word, or several parted by commas, with those that devices of the catalogue have there. */
function WordField({
  entry: { attribute, input },
  category,
  label,
  value,
  onChange,
}: {
  entry: DraftAttribute
  category: string
  label: string
  value: string
  onChange: (text: string) => void
}) {
  // These two kinds hold several words in one text. For the others a comma is simply part of the
  // word.
  const isList = input === 'multiselect' || input === 'tags'
  const known = useMemo(
    () => SchemaLoader.getAttributeSuggestions(category, attribute.name),
    [category, attribute.name],
  )
  // Where the word being typed begins. In "PL, E" the last comma is at 2, so start is 3, typed is
  // "e", and picking "EF" gives "PL, EF". Without a comma lastIndexOf gives -1 and start becomes
  // 0, so a pick replaces the whole text.
  const start = isList ? value.lastIndexOf(',') + 1 : 0
  const typed = value.slice(start).trim().toLowerCase()
  // Words that stand in the field already are not offered again. The comparison minds upper and
  // lower case, so typing "ef" still offers "EF", and picking it corrects the spelling.
  const chosen = value.split(',').map((part) => part.trim())
  // With nothing typed after the last comma, typed is empty and matches each word, so the first
  // eight that are not chosen yet appear.
  const suggestions = known
    .filter((word) => word.toLowerCase().includes(typed) && !chosen.includes(word))
    .slice(0, 8)
    .map((word) => ({ id: word, name: word }))
  return (
    <TypeaheadInput
      aria-label={label}
      value={value}
      onChange={onChange}
      suggestions={suggestions}
      onSelect={({ name }) => onChange(start ? `${value.slice(0, start)} ${name}` : name)}
    />
  )
}

/** Ports, mounts and the like: each has parts of its own. */
function PartsField({
  entry: { attribute, draft },
  label,
  onChange,
}: {
  entry: DraftAttribute
  label: string
  onChange: (parts: OpenRecord[]) => void
}) {
  const { t } = useTranslation()
  const attributeText = useAttributeText()
  // The schema decides which fields a part has and in what order they stand.
  const names = SchemaLoader.getPartNames(attribute.name)
  // Holds because AttributeField renders this component only for a draft that is no string.
  const parts = draft as OpenRecord[]
  // Tables whose parts the schema doesn't name are kept as they are.
  if (names.length === 0)
    return <span className="secondary">{attributeText({ ...attribute, value: parts })}</span>
  return (
    <div className="parts">
      {parts.map((part, index) => (
        // biome-ignore lint/suspicious/noArrayIndexKey: parts have no identity but their place
        <div key={index} className={classNames('line', names.length > 3 && 'is-long')}>
          {names.map((name) => {
            // Select and TextField below share these props. The label carries the place of the
            // part, counted from 1, since several parts have fields of the same name.
            const field = {
              className: 'grow',
              'aria-label': `${label} ${index + 1}, ${partLabel(t, name)}`,
              placeholder: partLabel(t, name),
              value: String(part[name] ?? ''),
              // with returns a new list in which only this part is replaced, so the draft held by
              // the parent is not changed in place.
              onChange: (text: string) => onChange(parts.with(index, withPartField(part, name, text))),
            }
            return name === 'mount' ? (
              <Select key={name} {...field} options={mountWays(t, field.value)} />
            ) : (
              <TextField key={name} {...field} />
            )
          })}
          <IconButton
            icon={X}
            label={t('library.editor.removePart', 'Remove {name} {number}', {
              name: label,
              number: index + 1,
            })}
            onClick={oncePerPress(() => onChange(parts.toSpliced(index, 1)))}
          />
        </div>
      ))}
      <Button
        size="sm"
        icon={Plus}
        aria-label={t('library.editor.addPart', 'Add to {name}', { name: label })}
        onClick={() => onChange([...parts, {}])}
      >
        {t('library.editor.add', 'Add')}
      </Button>
    </div>
  )
}

/** How a plate or mount gets onto the device, as the catalogue has it, and whatever else stands there already. */
function mountWays(t: Translate, current: string) {
  const ways = [
    { value: 'native', label: t('library.mountWay.native', 'Built in') },
    { value: 'adapted', label: t('library.mountWay.adapted', 'Adapter') },
    { value: 'optional', label: t('library.mountWay.optional', 'Optional') },
  ]
  // An empty value needs no entry of its own. "native" returns the three ways, while an unlisted
  // "magnetic" returns four, the last with its raw text as label; otherwise the choice could not
  // show what the device has.
  const isKnown = !current || ways.some(({ value }) => value === current)
  return isKnown ? ways : [...ways, { value: current, label: current }]
}

function partLabel(t: Translate, name: string): string {
  // Notes have a translation of their own; the other parts are labeled like attributes.
  const label = name === 'notes' ? t('library.notes', 'Notes') : attributeLabel(t, { name })
  // A unit goes behind the label in brackets, as in "Diameter (mm)". Without one the label stands
  // alone.
  const unit = getUnit(name)
  return unit ? `${label} (${unit})` : label
}
