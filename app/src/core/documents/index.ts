export { keepDocument } from './keepDocument'
