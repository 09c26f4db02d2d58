import { ChevronLeft, ChevronRight, Download, ExternalLink } from 'lucide-react'
import { type ReactNode, useCallback, useEffect, useEffectEvent, useState } from 'react'
import type { ProjectDocument } from '@/data/records/project-sections/documents'
import { useTranslation } from '@/i18n'
import { Button, Dialog, IconButton, PdfPages } from '@/shared/components'
import { Spinner } from '@/shared/components/Spinner'
import { isEditableTarget } from '@/shared/utils/isEditableTarget'
import { downloadDocument, openDocument } from './openDocument'
import { useDocumentFile } from './useDocumentFile'

/** Whether a document opens on the page: pictures and PDFs do. */
const isShownHere = ({ kind, file_type = '' }: ProjectDocument): boolean =>
  kind === 'file' && (file_type.startsWith('image/') || file_type === 'application/pdf')

interface DocumentViewerProps {
  projectId: string
  document: ProjectDocument
  documents: readonly ProjectDocument[]
  onShow: (id: string) => void
  onClose: () => void
}

/**
 * Opens documents of a project: pictures and PDFs above the page, also without a network, and others where the system
 * shows them. `documents` are those among which the arrows lead, in their order.
 */
export function useDocumentViewer(
  projectId: string,
  documents: readonly ProjectDocument[],
): { open: (document: ProjectDocument) => void; viewer: ReactNode } {
  const [shownId, setShownId] = useState<string | null>(null)
  const open = useCallback(
    (document: ProjectDocument) => {
      if (isShownHere(document)) setShownId(document.id)
      else void openDocument(projectId, document)
    },
    [projectId],
  )
  const shown = documents.find(({ id }) => id === shownId)
  return {
    open,
    viewer: shown && (
      <DocumentViewer
        projectId={projectId}
        document={shown}
        documents={documents.filter(isShownHere)}
        onShow={setShownId}
        onClose={() => setShownId(null)}
      />
    ),
  }
}

/** Shows a picture or PDF of a project, and leads on to the next one. */
function DocumentViewer({ projectId, document: shown, documents, onShow, onClose }: DocumentViewerProps) {
  const { t } = useTranslation()
  const place = documents.findIndex(({ id }) => id === shown.id)
  const before = documents[place - 1]
  const after = documents[place + 1]
  const handleKey = useEffectEvent((event: KeyboardEvent) => {
    if (isEditableTarget(event) || event.altKey || event.ctrlKey || event.metaKey) return
    const next = { ArrowLeft: before, ArrowRight: after }[event.key]
    if (next) onShow(next.id)
  })
  useEffect(() => {
    const listener = (event: KeyboardEvent) => handleKey(event)
    // Dialogs keep keys from the page below them.
    window.addEventListener('keydown', listener, true)
    return () => window.removeEventListener('keydown', listener, true)
  }, [])
  return (
    <Dialog
      isOpen
      width={1000}
      title={shown.file_name}
      onClose={onClose}
      summary={
        documents.length > 1 && (
          <span className="line">
            <IconButton
              icon={ChevronLeft}
              label={t('documents.viewer.previous', 'Previous document')}
              disabled={!before}
              onClick={() => before && onShow(before.id)}
            />
            {place + 1}/{documents.length}
            <IconButton
              icon={ChevronRight}
              label={t('documents.viewer.next', 'Next document')}
              disabled={!after}
              onClick={() => after && onShow(after.id)}
            />
          </span>
        )
      }
      actions={
        <>
          <Button icon={ExternalLink} onClick={() => void openDocument(projectId, shown)}>
            {t('documents.viewer.tab', 'Open in a tab')}
          </Button>
          <Button icon={Download} onClick={() => void downloadDocument(projectId, shown)}>
            {t('documents.download', 'Download')}
          </Button>
        </>
      }
    >
      <Content key={shown.id} projectId={projectId} document={shown} />
    </Dialog>
  )
}

function Content({ projectId, document }: Pick<DocumentViewerProps, 'projectId' | 'document'>) {
  const { t } = useTranslation()
  const file = useDocumentFile(projectId, document)
  const [isBroken, setIsBroken] = useState(false)
  if (file.state === 'loading') return <Spinner />
  if (file.state === 'pdf') return <PdfPages pdfDocument={file.pdfDocument} />
  if (file.state === 'picture' && !isBroken) {
    return (
      <img
        className="mx-auto max-w-full"
        src={file.url}
        alt={document.file_name}
        onError={() => setIsBroken(true)}
      />
    )
  }
  return (
    <p className="muted">
      {file.state === 'away'
        ? t(
            'documents.notHere',
            '{name} is not on this device, and can’t be fetched now. It lies where it was added.',
            {
              name: document.file_name,
            },
          )
        : t('expenses.receipt.file', 'This file can’t be shown here. Save it to open it.')}
    </p>
  )
}
