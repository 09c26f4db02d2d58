/*
 * Edits a list of texts as chips, with one input that offers known choices and also takes free
 * text. The parent owns the values; only the unfinished text lives here. Selecting, submitting and
 * leaving the field all end in `add`, which turns the text into a stored value and empties the
 * input.
 */
import { X } from 'lucide-react'
import { useMemo, useState } from 'react'
import { choiceText } from '@/data/projects'
import { useTranslation } from '@/i18n'
import { TypeaheadInput } from '@/shared/components'
import { rankMatches } from '@/shared/utils/searchUtils'
import './ValuesField.css'

interface ValuesFieldProps {
  label: string
  values: readonly string[]
  onChange: (values: string[]) => void
  /** What can be chosen; other texts are fine too. */
  choices: readonly string[]
}

/**
 * Limits the suggestions drawn at once; typing more narrows them down.
 */
const shownChoices = 30

/** Several texts, each as a chip that a press removes. */
export function ValuesField({ label, values, onChange, choices }: ValuesFieldProps) {
  const { t } = useTranslation()
  const [text, setText] = useState('')
  // Choices that are already chips are left out. The rest is matched by its shown text and its
  // stored text, so either wording finds it. The id keeps the stored text, while the name is what
  // the user sees.
  const offers = useMemo(
    () =>
      rankMatches(
        choices.filter((choice) => !values.includes(choice)),
        text,
        (choice) => [choiceText(t, choice), choice],
      )
        .slice(0, shownChoices)
        .map((choice) => ({ id: choice, name: choiceText(t, choice) })),
    [choices, values, text, t],
  )
  // Takes typed text as well as the id of a suggestion. An id that equals no shown text falls
  // through as it is and is therefore still the stored value.
  const add = (typed: string) => {
    const name = typed.trim()
    // Compares with the shown text and ignores case: typing "outdoor" finds the choice shown as
    // "Outdoor".
    const isMeant = (choice: string) => choiceText(t, choice).toLowerCase() === name.toLowerCase()
    const value = choices.find(isMeant) ?? name
    // Blank texts and values that are already there change nothing, which also keeps the React
    // keys of the chips unique.
    if (value && !values.includes(value)) onChange([...values, value])
    // Empties the input even if nothing was added. On blur a sole suggestion is taken for the
    // typed text; with two or more the text itself is added.
    setText('')
  }
  return (
    <div className="ui-field values">
      {values.map((value) => (
        <button
          data-edits
          key={value}
          type="button"
          className="ui-badge"
          aria-label={t('autoGear.editor.removeValue', 'Remove {value}', { value: choiceText(t, value) })}
          onClick={() => onChange(values.filter((other) => other !== value))}
        >
          {choiceText(t, value)}
          <X />
        </button>
      ))}
      <TypeaheadInput
        bare
        aria-label={label}
        placeholder={values.length ? '' : t('autoGear.editor.choose', 'Choose or type')}
        value={text}
        onChange={setText}
        suggestions={offers}
        // A rule for "cold" would apply to nothing where the scenario is "Extreme cold".
        isFirstMeant={!!text.trim() && offers.length > 0}
        asTyped={text.trim() && t('gearList.add.asTyped', 'Add “{name}”', { name: text.trim() })}
        onSelect={({ id }) => add(id)}
        onSubmit={add}
        onBlur={() => add(text && offers.length === 1 ? (offers[0]?.id ?? text) : text)}
        onKeyDown={(event) => {
          // In an empty input, Backspace takes away the last chip; with text in it the key only
          // edits the text.
          if (event.key === 'Backspace' && !text && values.length) onChange(values.slice(0, -1))
        }}
      />
    </div>
  )
}
