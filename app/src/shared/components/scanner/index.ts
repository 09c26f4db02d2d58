export { DocumentScanner } from './DocumentScanner'
