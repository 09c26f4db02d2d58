import { ChevronLeft, HardDrive } from 'lucide-react'
import type { ReactNode } from 'react'
import { Link } from 'react-router'
import { useTranslation } from '@/i18n'
import { PageHeader, SeoHead } from '@/shared/components'
import { useTopLine } from '@/shared/contexts/topLine'
import { WorkflowNotice } from '../workflow/WorkflowNotice'
import './ToolFrame.css'

interface ToolFrameProps {
  title: string
  subtitle?: string
  children: ReactNode
}

/** Around every tool: its name and the way back to the others. */
export function ToolFrame({ title, subtitle, children }: ToolFrameProps) {
  const { t } = useTranslation()
  return (
    <div className="pdf-tool">
      <SeoHead title={title} />
      <div className="head">
        <Link to="/pdf-tools" className="ui-button quiet icon" aria-label={t('common.back', 'Back')}>
          <ChevronLeft />
        </Link>
        <PageHeader
          title={title}
          subtitle={subtitle}
          actions={
            <span className="line secondary">
              <HardDrive />
              {t('pdfTools.private', 'Files stay on this device')}
            </span>
          }
        />
      </div>
      <BackToTools title={title} subtitle={subtitle} />
      <WorkflowNotice />
      {children}
    </div>
  )
}

/** Behind the page's header, whose own words for the line above the page would otherwise count. */
function BackToTools({ title, subtitle }: { title: string; subtitle?: string }) {
  useTopLine({ title, subtitle, parent: '/pdf-tools' })
  return null
}
