import { Bookmark, BookmarkCheck } from 'lucide-react'
import { dropSavedHelpSearch, saveHelpSearch, useIsSavedHelpSearch } from '@/core/help'
import type { Locale, Translate } from '@/i18n'
import { IconButton, SearchField } from '@/shared/components'
import { isComposing } from '@/shared/utils/isComposing'
import { SpeakButton } from './SpeakButton'
import './HelpSearchLine.css'

interface HelpSearchLineProps {
  query: string
  onChange: (query: string) => void
  /** Enter was pressed. */
  onSubmit: () => void
  lang: Locale
  t: Translate
}

/** The question, typed or spoken, to be kept for the next time. */
export function HelpSearchLine({ query, onChange, onSubmit, lang, t }: HelpSearchLineProps) {
  const isSaved = useIsSavedHelpSearch(query)
  return (
    <div className="help-search-line">
      <SearchField
        label={t('help.about', 'What is it about?')}
        value={query}
        onChange={onChange}
        onKeyDown={({ key, nativeEvent }) => {
          if (key === 'Enter' && !isComposing(nativeEvent)) onSubmit()
        }}
      />
      {query.trim() && (
        <IconButton
          icon={isSaved ? BookmarkCheck : Bookmark}
          pressed={isSaved}
          label={isSaved ? t('help.searches.drop', 'Saved search') : t('help.searches.save', 'Save search')}
          onClick={() => (isSaved ? dropSavedHelpSearch(query) : saveHelpSearch(query))}
        />
      )}
      <SpeakButton onText={onChange} lang={lang} t={t} />
    </div>
  )
}
