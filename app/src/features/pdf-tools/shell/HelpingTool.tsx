import { ArrowRight } from 'lucide-react'
import { Link } from 'react-router'
import type { PdfToolError } from '@/data/pdf-tools'
import { useTranslation } from '@/i18n'
import { setPendingFile } from '@/shared/services/pendingFile'
import { findHelper } from './toolErrors'

interface HelpingToolProps {
  error: PdfToolError
  file: File
}

/** Leads to the tool that makes a file usable, with the file already in it. */
export function HelpingTool({ error, file }: HelpingToolProps) {
  const { t } = useTranslation()
  const helper = findHelper(error, file)
  if (!helper) return null
  return (
    <Link
      to={`/pdf-tools/${helper.slug}`}
      className="ui-button"
      onClick={() => setPendingFile(file, helper.slug, file.name)}
    >
      <ArrowRight />
      {helper.name(t)}
    </Link>
  )
}
