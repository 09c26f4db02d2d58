export { DocumentScanner } from './DocumentScanner'
export { PaperScanner } from './PaperScanner'
