/*
 * Keeps what was typed as the name of a result, and falls back to the stem of the source with the
 * tool's word for its result.
 */
import { useState } from 'react'
import { type PdfTool, stemOf } from '@/data/pdf-tools'
import { useTranslation } from '@/i18n'
import { TextField } from '@/shared/components'

/** What the result is called, and the field for it. */
export function useResultName(tool: PdfTool) {
  const { t } = useTranslation()
  const [typed, setTyped] = useState<string | null>(null)
  // A blank entry falls back too, though the field goes on showing it.
  const nameFor = ({ name }: { name: string }) => typed?.trim() || `${stemOf(name)} ${tool.resultWord(t)}`
  return {
    nameFor,
    renderField: (source: { name: string }) => (
      <TextField
        label={t('pdfTools.fileName', 'File name')}
        value={typed ?? nameFor(source)}
        onChange={setTyped}
      />
    ),
  }
}
