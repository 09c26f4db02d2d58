export { ChatPanel } from './ChatPanel'
export { CommentsPanel } from './comments/CommentsPanel'
export { RequestsPanel } from './requests/RequestsPanel'
