export { Toast } from './Toast'
export { ToastContainer } from './ToastContainer'
