import { useState } from 'react'
import { useTranslation } from '@/i18n'
import { TextField } from '@/shared/components'

interface TagsFieldProps {
  tags: readonly string[] | undefined
  onChange: (tags: string[]) => void
}

/** Tags as people write them, with commas between them; the text stays as it is typed until focus leaves. */
export function TagsField({ tags = [], onChange }: TagsFieldProps) {
  const { t } = useTranslation()
  const [typed, setTyped] = useState<string | null>(null)
  return (
    <TextField
      label={t('expenses.field.tags', 'Tags')}
      placeholder={t('account.profile.listHint', 'With commas between them')}
      value={typed ?? tags.join(', ')}
      onChange={(text) => {
        setTyped(text)
        const next = text.split(',').map((tag) => tag.trim())
        onChange([...new Set(next.filter(Boolean))])
      }}
      onBlur={() => setTyped(null)}
    />
  )
}
