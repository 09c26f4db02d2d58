import { ExternalLink } from 'lucide-react'
import type { MoodboardItem } from '@/data/records/moodboardItems'
import { useTranslation } from '@/i18n'
import { Avatar, TextArea, TextField, ToggleSwitch } from '@/shared/components'
import { safeExternalHref } from '@/shared/utils/security/safeExternalHref'

interface ItemPanelProps {
  item: MoodboardItem
  onChange: (fields: Partial<MoodboardItem>) => void
}

/** What is said about one thing on the board. */
export function ItemPanel({ item, onChange }: ItemPanelProps) {
  const { t } = useTranslation()
  const picture = item.image || item.thumbnailUrl
  const href = item.linkUrl && safeExternalHref(item.linkUrl)
  return (
    <aside className="item-panel ui-card" aria-label={t('moodboard.about', 'About this item')}>
      {picture && !/^https?:/.test(picture) && <Avatar src={picture} alt="" />}
      <div className="fields">
        {href && (
          <a href={href} target="_blank" rel="noopener noreferrer">
            <ExternalLink />
            <span className="clip">{item.linkTitle || item.linkDomain}</span>
          </a>
        )}
        <TextField
          label={t('moodboard.caption', 'Caption')}
          value={item.caption ?? ''}
          onChange={(caption) => onChange({ caption })}
        />
        <TextArea
          label={t('moodboard.comment', 'Comment')}
          rows={3}
          value={item.comment ?? ''}
          onChange={(comment) => onChange({ comment })}
        />
        <ToggleSwitch
          label={t('moodboard.visible', 'Show, also in the PDF')}
          checked={item.visible !== false}
          onChange={() => onChange({ visible: item.visible === false })}
        />
      </div>
    </aside>
  )
}
