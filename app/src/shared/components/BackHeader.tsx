import { ChevronLeft } from 'lucide-react'
import type { ComponentProps } from 'react'
import { Link } from 'react-router'
import { useTranslation } from '@/i18n'
import { useTopLine } from '@/shared/contexts/topLine'
import { PageHeader } from './PageHeader'
import './BackHeader.css'

interface BackHeaderProps extends Omit<ComponentProps<typeof PageHeader>, 'title' | 'subtitle'> {
  title: string
  subtitle?: string | undefined
  /** Where the arrow leads. */
  parent: string
}

/** The head of one tool of many, with the way back to all of them. */
export function BackHeader({ title, subtitle, parent, ...header }: BackHeaderProps) {
  const { t } = useTranslation()
  useTopLine({ title, subtitle, parent })
  return (
    <div className="ui-back-header">
      <Link to={parent} className="ui-button quiet icon" aria-label={t('common.back', 'Back')}>
        <ChevronLeft />
      </Link>
      <PageHeader title={title} subtitle={subtitle} {...header} />
    </div>
  )
}
