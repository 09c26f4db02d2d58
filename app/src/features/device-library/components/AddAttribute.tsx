/*
 * Takes the name of an attribute and hands a new, empty attribute to onAdd. A change of the text,
 * the category or the existing names starts an asynchronous search, whose first eight results
 * become the suggestions. Picking one uses its name as it is; submitted text is first compared
 * with the labels of known attributes and only then made into a name. Both ways end in add, which
 * remembers the name and clears the field.
 */
import { useEffect, useState } from 'react'
import {
  type AttributeTemplate,
  attributeLabel,
  recentAttributeTemplates,
  rememberAttributeName,
  searchAttributeTemplates,
} from '@/data/devices'
import { useTranslation } from '@/i18n'
import { Badge, TypeaheadInput } from '@/shared/components'
import type { DeviceAttribute } from '@/types'
import { attributeNameOf, emptyAttribute } from '../logic/deviceDraft'

interface AddAttributeProps {
  category: string
  existingNames: readonly string[]
  /** Its value is what comes next; the device may have the attribute already. */
  onAdd: (attribute: DeviceAttribute) => void
}

const shownAtOnce = 8

/** Offers what devices of the catalogue carry; any other name makes an attribute of the user's own. */
export function AddAttribute({ category, existingNames, onAdd }: AddAttributeProps) {
  const { t } = useTranslation()
  const [text, setText] = useState('')
  const [offers, setOffers] = useState<{ template: AttributeTemplate; isTypical: boolean }[]>([])
  // A string compares by content, so a parent that passes a new array with the same names on each
  // render does not start the search again.
  const existing = existingNames.join()

  useEffect(() => {
    // The cleanup turns this off when the input changes or the field goes away. A slow search for
    // older text can then no longer replace the offers for newer text.
    let isCurrent = true
    const names = existing.split(',')
    const load = async () => {
      const typed = text.trim().toLowerCase()
      // Recent attributes are offered only while nothing is typed.
      const recent = typed ? [] : await recentAttributeTemplates()
      const found = await searchAttributeTemplates(text, category, names)
      // The templates are named in English.
      const labeled = typed
        ? (await searchAttributeTemplates('', category, names)).filter(
            ({ template: { name, displayName } }) =>
              attributeLabel(t, { name, displayName }).toLowerCase().includes(typed),
          )
        : []
      const all = [...recent.map((template) => ({ template, isTypical: false })), ...labeled, ...found]
      // Drops what the device has already and keeps the first template of each name. The order in
      // all therefore decides: a recent template beats the same one from the search, and loses the
      // mark for typical with it.
      const fresh = all.filter(
        ({ template: { name } }, index) =>
          !names.includes(name) && all.findIndex((other) => other.template.name === name) === index,
      )
      if (isCurrent) setOffers(fresh.slice(0, shownAtOnce))
    }
    void load()
    return () => {
      isCurrent = false
    }
  }, [text, category, existing, t])

  const add = (name: string, displayName?: string) => {
    onAdd(emptyAttribute(name, displayName))
    rememberAttributeName(name)
    setText('')
  }
  /** What is called like this already, in the user's language. */
  const nameOf = (typed: string) =>
    [...existingNames, ...offers.map(({ template }) => template.name)].find(
      (name) => attributeLabel(t, { name }).toLowerCase() === typed.toLowerCase(),
    )
  return (
    <TypeaheadInput
      aria-label={t('library.editor.addAttribute', 'Add an attribute')}
      placeholder={t('library.editor.addAttribute', 'Add an attribute')}
      value={text}
      onChange={setText}
      suggestions={offers.map(({ template, isTypical }) => ({
        id: template.id,
        name: attributeLabel(t, { name: template.name, displayName: template.displayName }),
        attribute: template.name,
        detail: isTypical ? (
          <Badge>{t('library.editor.typical', 'usual here')}</Badge>
        ) : (
          template.exampleValue
        ),
      }))}
      onSelect={({ attribute }) => add(attribute)}
      onSubmit={(typed) => {
        // A label that is known already leads to its existing name, so no second attribute appears
        // beside it. When no usable name comes out, nothing is added and the text stays.
        const name = nameOf(typed.trim()) ?? attributeNameOf(typed)
        if (name) add(name, typed.trim())
      }}
    />
  )
}
