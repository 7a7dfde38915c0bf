export { MyAttachmentsSection } from './MyAttachmentsSection';
