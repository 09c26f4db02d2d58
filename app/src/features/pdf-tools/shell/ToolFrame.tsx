/*
 * Lays out the page of a tool: the title goes to both `SeoHead` and the visible header, whose
 * parent is `/pdf-tools`, then come the workflow notice and the tool itself. It keeps no state, so
 * everything below the notice is up to the children.
 */
import { HardDrive } from 'lucide-react'
import type { ReactNode } from 'react'
import { useTranslation } from '@/i18n'
import { SeoHead } from '@/shared/components'
import { BackHeader } from '@/shared/components/BackHeader'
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
      <BackHeader
        parent="/pdf-tools"
        title={title}
        subtitle={subtitle}
        actions={
          <span className="line secondary">
            <HardDrive />
            {t('pdfTools.private', 'Files stay on this device')}
          </span>
        }
      />
      <WorkflowNotice />
      {children}
    </div>
  )
}
