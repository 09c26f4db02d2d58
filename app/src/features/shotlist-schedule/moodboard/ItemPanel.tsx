/*
 * Shows the fields of one item beside its picture and passes each edit straight to onChange,
 * without a draft of its own. The texts and the switch read from the item, so they change once the
 * parent hands in the changed item. The one state kept here is whether a preview is being loaded.
 */
import { ExternalLink, ImageDown, ImageOff } from 'lucide-react'
import { useState } from 'react'
import { isOwnPicture } from '@/data/cloud-storage'
import type { MoodboardItem } from '@/data/records/moodboardItems'
import { useTranslation } from '@/i18n'
import { Avatar, Button, TextArea, TextField, ToggleSwitch } from '@/shared/components'
import { showToast } from '@/shared/services/showToast'
import { safeExternalHref } from '@/shared/utils/security/safeExternalHref'

interface ItemPanelProps {
  item: MoodboardItem
  /**
   * Gets just the field that was edited. An item without a value for visible counts as shown, so
   * its first switch sends { visible: false }.
   */
  onChange: (fields: Partial<MoodboardItem>) => void
  /** Answers whether the page has a picture. */
  onPreview: () => Promise<boolean>
}

/** What is said about one thing on the board. */
export function ItemPanel({ item, onChange, onPreview }: ItemPanelProps) {
  const { t } = useTranslation()
  const [isLoading, setIsLoading] = useState(false)
  // Keeps the button busy until onPreview has answered. A picture that was found needs no message,
  // as it arrives through the item; only the answer false is told.
  const loadPreview = async () => {
    setIsLoading(true)
    const isThere = await onPreview()
    setIsLoading(false)
    if (!isThere) showToast({ message: t('moodboard.noPreview', 'No preview can be had of this page now.') })
  }
  const picture = item.image || item.thumbnailUrl
  // Without a link, or with one that safeExternalHref does not let through, this is falsy, and
  // both the link and the preview button stay away.
  const href = item.linkUrl && safeExternalHref(item.linkUrl)
  return (
    <aside className="item-panel ui-card" aria-label={t('moodboard.about', 'About this item')}>
      {isOwnPicture(picture) && <Avatar src={picture} alt="" icon={ImageOff} />}
      <div className="fields">
        {href && (
          <a href={href} target="_blank" rel="noopener noreferrer">
            <ExternalLink />
            <span className="clip">{item.linkTitle || item.linkDomain}</span>
          </a>
        )}
        {href && !isOwnPicture(picture) && (
          <Button data-edits size="sm" icon={ImageDown} busy={isLoading} onClick={() => void loadPreview()}>
            {t('moodboard.loadPreview', 'Load preview')}
          </Button>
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
