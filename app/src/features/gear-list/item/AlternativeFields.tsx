/*
 * Edits the alternative name of an item with suggestions, and the reason for it in a second field.
 * Each keystroke goes straight to `onChange`, while the check for an empty name waits until the
 * name field loses focus.
 */
import { useState } from 'react'
import { withoutAlternative } from '@/data/projects'
import { useTranslation } from '@/i18n'
import { Field, TextField, TypeaheadInput } from '@/shared/components'
import { useNewRows } from '@/shared/hooks/projects/useNewRows'
import type { GearItem } from '@/types'
import { useShownSuggestions } from '../adding/SuggestionLabel'
import { useSuggested } from '../adding/useSuggested'

interface AlternativeFieldsProps {
  item: GearItem
  onChange: (field: 'alternativeName' | 'alternativeReason', text: string) => void
  /**
   * Receives a function that strips the alternative from an item, so the caller decides which
   * items it is applied to.
   */
  onRemove: (without: (item: GearItem) => GearItem) => void
}

/** What may come in place of the item, and why. Once the name is left empty, both go. */
export function AlternativeFields({ item, onChange, onRemove }: AlternativeFieldsProps) {
  const { t } = useTranslation()
  const { alternativeName = '', alternativeReason = '' } = item
  const rows = useNewRows()
  const [isTyping, setIsTyping] = useState(false)
  // An empty query outside of typing keeps a name that was already there from opening the list on
  // focus.
  const suggested = useSuggested(rows, isTyping ? alternativeName : '')
  const suggestions = useShownSuggestions(isTyping ? suggested.suggestions : [], suggested.query)
  // Spaces alone count as no name.
  const isGiven = alternativeName.trim() !== ''
  return (
    <>
      <Field label={t('items.alternative.name', 'Alternative item')}>
        {(control) => (
          <TypeaheadInput
            {...control}
            autoComplete="off"
            value={alternativeName}
            suggestions={suggestions}
            onFocus={() => void rows.prepare()}
            onChange={(text) => {
              setIsTyping(true)
              onChange('alternativeName', text)
            }}
            onSelect={({ name }) => {
              // Ends the typing, or the chosen name would bring up suggestions again.
              setIsTyping(false)
              onChange('alternativeName', name)
            }}
            onBlur={() => {
              setIsTyping(false)
              // Waiting for the blur lets somebody clear the name and type another without losing
              // the reason. An item that never had either field triggers no call.
              if (!isGiven && (item.alternativeName !== undefined || alternativeReason))
                onRemove(withoutAlternative)
            }}
          />
        )}
      </Field>
      {(isGiven || alternativeReason !== '') && (
        <TextField
          label={t('items.alternative.reason', 'Reason for alternative')}
          value={alternativeReason}
          onChange={(text) => onChange('alternativeReason', text)}
        />
      )}
    </>
  )
}
