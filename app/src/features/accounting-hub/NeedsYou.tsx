/*
 * Shows the list from useWaiting as links, each leading to the place where the matter can be
 * settled. The heading counts the same list, so number and rows agree, and an empty list gives a
 * calm sentence instead.
 */
import { ChevronRight } from 'lucide-react'
import { Link } from 'react-router'
import { useTranslation } from '@/i18n'
import { AttentionCount } from '@/shared/components/AttentionCount'
import { useWaiting } from './useWaiting'

export function NeedsYou() {
  const { t } = useTranslation()
  const waiting = useWaiting()
  const title = t('accountingHub.needsYou', 'Needs you today')
  // The section takes its accessible name from the heading through the id "hub-needs", so this
  // component can stand only once on a page.
  return (
    <section className="ui-card hub-needs" aria-labelledby="hub-needs">
      <h2 id="hub-needs">
        {title} <AttentionCount count={waiting.length} label={`${waiting.length}`} />
      </h2>
      {waiting.map(({ id, Icon, title: what, detail, action, to }) => (
        <Link key={id} to={to}>
          <Icon />
          <span className="grow">
            <b>{what}</b>
            <small className="secondary">{detail}</small>
          </span>
          <span className="act">{action}</span>
          <ChevronRight className="chevron" aria-hidden="true" />
        </Link>
      ))}
      {!waiting.length && (
        <p className="secondary">{t('accountingHub.nothing', 'Nothing waits for you. All is in order.')}</p>
      )}
    </section>
  )
}
