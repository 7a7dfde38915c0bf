export { useVoiceSearch, VoiceSearchButton } from './voiceSearch';
