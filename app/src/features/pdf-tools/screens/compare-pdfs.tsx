/*
 * Collects two files and then swaps the uploader for their comparison. Both may come at once or
 * one after the other, and going back empties the list to start again. A pending file for this
 * tool takes the same way in as a chosen one.
 */
import { useState } from 'react'
import type { PdfTool } from '@/data/pdf-tools'
import { useTranslation } from '@/i18n'
import { FileUploader } from '@/shared/components'
import { ComparedPages } from '../compare/ComparedPages'
import { ToolFrame } from '../shell/ToolFrame'
import { usePendingFile } from '../shell/usePendingFile'

/** Two versions of a file; the older one first. */
export default function ComparePdfsTool({ tool }: { tool: PdfTool }) {
  const { t } = useTranslation()
  const [files, setFiles] = useState<readonly File[]>([])
  const add = (more: readonly File[]) => {
    // Chosen together, nobody knows in which order they came.
    const sorted = [...more].sort((a, b) => a.lastModified - b.lastModified)
    // Sorting covers one choice only; files chosen earlier stay in front. Of three chosen
    // together, the two with the oldest dates remain.
    setFiles((before) => [...before, ...sorted].slice(0, 2))
  }
  usePendingFile(tool.slug, (file) => add([file]))
  const [before, after] = files
  return (
    <ToolFrame title={tool.name(t)}>
      {before && after ? (
        <ComparedPages before={before} after={after} onBack={() => setFiles([])} />
      ) : (
        <FileUploader
          multiple
          accept={tool.accept}
          label={
            before
              ? t('pdfTools.compare.second', 'Now choose the new version of {name}', { name: before.name })
              : t('pdfTools.compare.first', 'Choose the old and the new version')
          }
          onFiles={add}
        />
      )}
    </ToolFrame>
  )
}
