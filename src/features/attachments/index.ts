export { MyAttachments } from './MyAttachments';
