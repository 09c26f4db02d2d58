import { Wrench } from 'lucide-react'
import { useNavigate, useParams } from 'react-router'
import { findPdfTool } from '@/data/pdf-tools'
import { useTranslation } from '@/i18n'
import { EmptyState } from '@/shared/components'
import { WorkerToolTemplate } from './shell/WorkerToolTemplate'

/** The page of the tool that the address names. */
export default function PdfToolRoute() {
  const { t } = useTranslation()
  const navigate = useNavigate()
  const { toolSlug } = useParams()
  const tool = findPdfTool(toolSlug)
  if (!tool)
    return (
      <EmptyState
        icon={Wrench}
        title={t('pdfTools.unknown', 'This tool isn’t there yet')}
        action={{
          label: t('pdfTools.allTools', 'All PDF tools'),
          onClick: () => void navigate('/pdf-tools'),
        }}
      />
    )
  return <WorkerToolTemplate key={tool.slug} tool={tool} />
}
