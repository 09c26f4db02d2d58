import { hasLink } from '@/data/mail'
import { useTranslation } from '@/i18n'
import { Notice } from '../Notice'

interface LostLinkNoticeProps {
  text: string
  /** What the mail has to lead to; missing where there is no link. */
  link: string | null | undefined
}

/** Tells who writes a mail that its link is no longer whole, before it leaves `withLink`. */
export function LostLinkNotice({ text, link }: LostLinkNoticeProps) {
  const { t } = useTranslation()
  if (!link || hasLink(text, link)) return null
  return (
    <Notice tone="warning">
      {t('mails.lostLink', 'The link is no longer whole in this text. The mail gets it at the end.')}
    </Notice>
  )
}
