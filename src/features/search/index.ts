export { useVoiceSearch, VoiceSearchButton, type VoiceSearch } from './voiceSearch';
