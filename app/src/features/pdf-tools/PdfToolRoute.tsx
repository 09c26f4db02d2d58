/*
 * Shows the tool whose slug is in the address. An unknown slug ends in an empty state with a way
 * back to all tools. A known one gets the screen made for it, if there is one, and otherwise the
 * page for converters or the general template.
 */
import { Wrench } from 'lucide-react'
import { type ComponentType, lazy, Suspense } from 'react'
import { useNavigate, useParams } from 'react-router'
import { findPdfTool, type PdfTool } from '@/data/pdf-tools'
import { useTranslation } from '@/i18n'
import { EmptyState } from '@/shared/components'
import { PageSkeleton } from '@/shared/components/PageSkeleton'
import { ConverterPage } from './converters/ConverterPage'
import { WorkerToolTemplate } from './shell/WorkerToolTemplate'

type ToolScreen = ComponentType<{ tool: PdfTool }>

/** Screens of tools that need more than their form, by the slugs of the tools. */
const screens: Record<string, ToolScreen> = Object.fromEntries(
  Object.entries(import.meta.glob<{ default: ToolScreen }>('./screens/*.tsx')).map(([file, load]) => [
    file,
    lazy(load),
  ]),
)

/** The page of the tool that the address names. */
export default function PdfToolRoute() {
  const { t } = useTranslation()
  const navigate = useNavigate()
  const { toolSlug } = useParams()
  const tool = findPdfTool(toolSlug)
  if (!tool) {
    return (
      <EmptyState
        isPage
        icon={Wrench}
        title={t('pdfTools.unknown', 'This tool isn’t there yet')}
        action={{
          label: t('pdfTools.allTools', 'All PDF tools'),
          onClick: () => void navigate('/pdf-tools'),
        }}
      />
    )
  }
  const usual = tool.isConverter ? ConverterPage : WorkerToolTemplate
  // The keys are file paths, so a screen is found only if its file is named exactly like the slug:
  // 'merge' would need './screens/merge.tsx'.
  const Screen = screens[`./screens/${tool.slug}.tsx`] ?? usual
  // The key makes React mount a fresh screen when the tool changes, so no state passes from one
  // tool to the next. The skeleton shows while a lazy screen loads.
  return (
    <Suspense fallback={<PageSkeleton />}>
      <Screen key={tool.slug} tool={tool} />
    </Suspense>
  )
}
