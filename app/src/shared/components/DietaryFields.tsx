import { useState } from 'react'
import { dietaryLabel } from '@/data/dietary'
import { useTranslation } from '@/i18n'
import { normalizeDietaryProfile } from '@/shared/utils/dietaryProfile'
import type { DietaryProfile } from '@/types'
import { TextField } from './TextField'

interface DietaryFieldsProps {
  profile: DietaryProfile | null | undefined
  /** Undefined when nothing is known. */
  onChange: (profile: DietaryProfile | undefined) => void
}

const wordsOf = (text: string) => text.split(',').map((word) => word.trim())

/** What somebody eats, typed as people say it: "vegan, halal". Put them into a grid of two columns. */
export function DietaryFields({ profile, onChange }: DietaryFieldsProps) {
  const { t } = useTranslation()
  // What is typed stays as it is: the profile knows "vegan," only as "vegan".
  const [typed, setTyped] = useState(() => {
    const known = normalizeDietaryProfile(profile)
    return {
      diets: known?.diets.map((key) => dietaryLabel(key, 'diet', t)).join(', ') ?? '',
      allergies: known?.allergies.map((key) => dietaryLabel(key, 'allergy', t)).join(', ') ?? '',
      notes: known?.notes ?? '',
    }
  })
  const field = (name: keyof typeof typed) => ({
    autoComplete: 'off',
    value: typed[name],
    onChange: (value: string) => {
      const next = { ...typed, [name]: value }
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
        placeholder={t('dietary.dietsExample', 'vegan, halal')}
        {...field('diets')}
      />
      <TextField
        label={t('dietary.allergies', 'Allergies and intolerances')}
        placeholder={t('dietary.allergiesExample', 'peanuts, gluten')}
        {...field('allergies')}
      />
      <TextField className="wide" label={t('dietary.notes', 'For catering')} {...field('notes')} />
    </>
  )
}
