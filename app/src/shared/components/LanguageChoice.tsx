import { Segmented } from './Segmented'

interface LanguageChoiceProps {
  label: string
  value: 'de' | 'en'
  onChange: (language: 'de' | 'en') => void
}

/** The language of a paper or a text. */
export const LanguageChoice = (props: LanguageChoiceProps) => (
  <Segmented
    {...props}
    segments={[
      { value: 'de', label: 'Deutsch' },
      { value: 'en', label: 'English' },
    ]}
  />
)
