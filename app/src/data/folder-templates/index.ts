// Which folders a shooting day gets on each drive.

export { builtInTemplates } from './builtInTemplates'
export { buildDayFolders, type CopiedFolders, type DayFolders } from './dayFolders'
export {
  asFolderName,
  byteLength,
  type FolderIssue,
  type FolderNameCode,
  validateFolderName,
  validateFolderTree,
} from './folderNames'
export {
  formatReel,
  type NamingContext,
  type Placeholder,
  parseTargetSubfolder,
  placeholders,
  type ResolvedFolder,
  resolveFolderName,
  resolveTemplatePlaceholder,
} from './placeholders'
export {
  cleanTree,
  templateLimits,
  validateFolderTemplate,
  validateFolderTemplateNodes,
} from './validateFolderTemplate'
