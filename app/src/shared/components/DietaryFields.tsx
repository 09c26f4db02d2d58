import { useState } from 'react'
import { dietaryLabel } from '@/data/dietary'
import { type Translate, useTranslation } from '@/i18n'
import { effectiveDietary, normalizeDietaryProfile } from '@/shared/utils/dietaryProfile'
import type { DietaryProfile } from '@/types'
import { TextField } from './TextField'

interface DietaryFieldsProps {
  profile: DietaryProfile | null | undefined
  /** What the contact says, which holds until there is an answer here. */
  inherited?: DietaryProfile | null | undefined
  /** Whether there is a contact that this device can't read. */
  isContactUnknown?: boolean
  /** Called with what somebody eats, or undefined when nothing is known. */
  onChange: (profile: DietaryProfile | undefined) => void
}

const wordsOf = (text: string) => text.split(',').map((word) => word.trim())

function textsOf(profile: unknown, t: Translate) {
  const { diets = [], allergies = [], notes = '' } = normalizeDietaryProfile(profile) ?? {}
  return {
    diets: diets.map((key) => dietaryLabel(key, 'diet', t)).join(', '),
    allergies: allergies.map((key) => dietaryLabel(key, 'allergy', t)).join(', '),
    notes,
  }
}

/** What somebody eats, typed as people say it: "vegan, halal". Put them into a grid of two columns. */
export function DietaryFields({ profile, inherited, isContactUnknown, onChange }: DietaryFieldsProps) {
  const { t } = useTranslation()
  // What is typed stays as it is: the profile knows "vegan," only as "vegan".
  // An answer replaces that of the contact as a whole, so it begins with it: a typed diet must not drop an allergy.
  const [typed, setTyped] = useState(() => textsOf(effectiveDietary(profile, inherited), t))
  const ofContact = textsOf(inherited, t)
  const isInherited = !Object.values(typed).some((text) => text.trim())
  const field = (name: keyof typeof typed, example?: string) => ({
    autoComplete: 'off',
    value: typed[name],
    placeholder: (isInherited && ofContact[name]) || example,
    hint:
      ofContact[name] && ofContact[name] !== typed[name]
        ? t('dietary.ofContact', 'In contacts: {text}', { text: ofContact[name] })
        : undefined,
    onChange: (value: string) => {
      // The contact may have been linked only after this form was opened.
      const next = { ...(isInherited ? ofContact : typed), [name]: value }
      setTyped(next)
      const { diets, allergies, notes } = next
      onChange(
        normalizeDietaryProfile({ diets: wordsOf(diets), allergies: wordsOf(allergies), notes }) ?? undefined,
      )
    },
  })
  return (
    <>
      <TextField
        label={t('dietary.diets', 'Diets')}
        {...field('diets', t('dietary.dietsExample', 'vegan, halal'))}
      />
      <TextField
        label={t('dietary.allergies', 'Allergies and intolerances')}
        {...field('allergies', t('dietary.allergiesExample', 'peanuts, gluten'))}
      />
      <TextField className="wide" label={t('dietary.notes', 'For catering')} {...field('notes')} />
      {isContactUnknown && (
        <p className="wide muted">
          {t(
            'dietary.askFirst',
            'A colleague added this person, and may know more. Ask first: what you enter here counts alone.',
          )}
        </p>
      )}
    </>
  )
}
