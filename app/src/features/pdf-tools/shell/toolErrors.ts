/*
 * Turns an error of a tool into what a person can act on: another tool that may help, and a
 * sentence to read. `findHelper` takes the error code to one of two tables of tool ids, and
 * `useToolErrorText` takes the same code to a translated text. Neither knows of the other, so a
 * new code has to be considered in both: the tables are partial, and the switch ends in a general
 * text. In both, `details` decides between cases that share one code.
 */
import { findPdfTool, type PdfTool, type PdfToolError, type PdfToolErrorCode } from '@/data/pdf-tools'
import { useTranslation } from '@/i18n'
import { acceptsFile } from '@/shared/utils/io/acceptsFile'

/** The tools that help with an error. Each is offered with the file already in it. */
const helpingTools: Partial<Record<PdfToolErrorCode, string>> = {
  PDF_ENCRYPTED: 'decrypt-pdf',
  PDF_MALFORMED: 'repair-pdf',
  FILE_TOO_LARGE: 'compress-pdf',
  NO_BOOKMARKS: 'bookmark',
  NO_PICTURES: 'pdf-to-jpg',
  FORMAT_UNWRITABLE: 'pdf-to-jpg',
  NO_TEXT: 'ocr-pdf',
}

/**
 * Both `details` and its `kind` are optional in the error, so each layer has to be stripped of
 * undefined before the kinds can serve as keys.
 */
type FileKind = NonNullable<NonNullable<PdfToolError['details']>['kind']>
/** The tool that reads a file which isn't what its name says. */
const toolsByKind: Partial<Record<FileKind, string>> = {
  docx: 'word-to-pdf',
  rtf: 'rtf-to-pdf',
  xlsx: 'excel-to-pdf',
  xls: 'excel-to-pdf',
  pptx: 'pptx-to-pdf',
  epub: 'epub-to-pdf',
  mobi: 'mobi-to-pdf',
  xps: 'xps-to-pdf',
  html: 'word-to-pdf',
  text: 'txt-to-pdf',
}

/** The tool that helps with an error, if it takes this file. */
export function findHelper({ code, details }: PdfToolError, file?: File): PdfTool | undefined {
  // A wrong password is answered by typing another one, so this comes before the table, which
  // would offer "decrypt-pdf" for PDF_ENCRYPTED.
  if (details?.isPasswordWrong) return undefined
  // Here the kind that was found picks the tool, not the code: "xls" leads to "excel-to-pdf". This
  // returns before the check of `accept` below. A kind that the table lacks, such as "ppt", hands
  // undefined to `findPdfTool`.
  if (code === 'OTHER_KIND') return findPdfTool(details?.kind && toolsByKind[details.kind])
  const tool = findPdfTool(helpingTools[code])
  // Without a file there is nothing to compare with `accept`, so the tool is offered unchecked;
  // `RunState` calls it that way.
  return tool && file && !acceptsFile(file, tool.accept) ? undefined : tool
}

/** What happened and what to do, in the person's language. */
export function useToolErrorText(): (error: PdfToolError) => string {
  // The hook itself has to run on each render, but the function it returns is a plain one and may
  // be called behind a condition.
  const { t } = useTranslation()
  return ({ code, details }) => {
    // Stands in where the error names no file, so that a text with {name} remains a whole
    // sentence: "The file is locked with a password."
    const name = details?.file ?? t('pdfTools.errors.file', 'The file')
    switch (code) {
      case 'PDF_ENCRYPTED':
        // The special text has to return first, since the general one below it has no condition.
        if (details?.isPasswordWrong)
          return t('pdfTools.errors.wrongPassword', 'This is not the password of {name}.', { name })
        return t('pdfTools.errors.locked', '{name} is locked with a password. Remove it first.', { name })
      case 'PDF_MALFORMED':
        return t('pdfTools.errors.damaged', '{name} is damaged. Fetch it again where it came from.', { name })
      case 'FILE_EMPTY':
        return t('pdfTools.errors.empty', '{name} is empty. Choose another file, or fetch it again.', {
          name,
        })
      case 'FILE_CORRUPTED':
        if (details?.isEndMissing)
          return t('pdfTools.errors.endMissing', 'The end of this file is missing. Fetch it again.')
        return t('pdfTools.errors.unreadable', '{name} can’t be read any more. Choose it again.', { name })
      case 'FILE_TYPE_INVALID':
        // One code covers two situations. With `signs`, a font lacks characters; without them, no
        // pages or files were left to work on.
        if (details?.signs) {
          return t('pdfTools.errors.signs', 'The font has no {signs}. Write it in another way.', {
            signs: details.signs,
          })
        }
        return t('pdfTools.errors.noPages', 'There is nothing to work on. Choose other pages or files.')
      case 'NOTHING_TO_GAIN':
        return t('pdfTools.errors.smallest', 'This file is as small as it gets')
      case 'NO_BOOKMARKS':
        return t('pdfTools.errors.noBookmarks', 'This file has no bookmarks. Add some first.')
      case 'OLD_OFFICE_FILE':
        // Only "ppt" gets the text about slides. Any other kind, and a missing one, gets the text
        // about Word.
        return details?.kind === 'ppt'
          ? t(
              'pdfTools.errors.oldSlides',
              'This is an old PowerPoint file. Open it in a presentation program, save it as .pptx and choose that.',
            )
          : t(
              'pdfTools.errors.oldWord',
              'This is an old Word file. Open it in a text program, save it as .docx and choose that.',
            )
      case 'FILE_LOCKED':
        // No table has a helper for this code, unlike PDF_ENCRYPTED, so the sentence itself has to
        // tell the way out.
        return t('pdfTools.errors.hasPassword', 'It has a password. Save a copy without one and choose that.')
      case 'FILE_DAMAGED':
        // Shares its key with PDF_MALFORMED, so both fallbacks must stay the same. Only that other
        // code leads to "repair-pdf".
        return t('pdfTools.errors.damaged', '{name} is damaged. Fetch it again where it came from.', { name })
      case 'BOOK_PROTECTED':
        return t(
          'pdfTools.errors.protectedBook',
          'This book is protected: only the programs of its shop can open it. Choose a copy without protection.',
        )
      case 'NO_BOOK':
        return t('pdfTools.errors.noBook', 'There is no book in this file. Choose the book itself.')
      case 'OTHER_KIND':
        return t(
          'pdfTools.errors.otherKind',
          '{name} is no file of this kind, whatever its name says. Choose another one.',
          {
            name,
          },
        )
      case 'PICTURE_UNREADABLE':
        return t('pdfTools.errors.noPicture', '{name} can’t be read as a picture. Choose another one.', {
          name,
        })
      case 'FORMAT_UNWRITABLE':
        return t('pdfTools.errors.noWebp', 'This browser can’t write WebP. Take JPEG or PNG instead.')
      case 'NO_PICTURES':
        return t('pdfTools.errors.noPictures', 'There are no pictures in this file.')
      case 'NO_TEXT':
        return t(
          'pdfTools.errors.noText',
          'The pages are pictures: there is no text in them yet. Recognize it first.',
        )
      case 'HAS_TEXT':
        return t('pdfTools.errors.hasText', 'All pages of this file can be searched already.')
      case 'NOT_RECOGNIZED':
        return t(
          'pdfTools.errors.notRecognized',
          'Text recognition could not work. It is fetched with the first network; then try again.',
        )
      // Three limits with one piece of advice; of these, FILE_TOO_LARGE also has a helper in the
      // table.
      case 'FILE_TOO_LARGE':
      case 'MEMORY_EXCEEDED':
      case 'PROCESSING_TIMEOUT':
        return t(
          'pdfTools.errors.memory',
          'This device has too little memory for it. Take fewer pages at a time.',
        )
      // Codes without a case of their own end here, so a new one still gets a sentence.
      default:
        return t(
          'pdfTools.common.processingFailed',
          'That did not work. Your files are unchanged. Try again.',
        )
    }
  }
}
