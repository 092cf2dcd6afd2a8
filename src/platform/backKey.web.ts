import { simulatedFacility } from './simulated/facilities';

type Handler = () => boolean;

const phone = simulatedFacility('BackKey');
const handlers: Handler[] = [];
let isListening = false;

/** Listens to Android's back button. Handlers run in reverse order of registration until one returns true. */
export function addBackKeyListener(handler: Handler): () => void {
  if (!isListening) {
    isListening = true;
    phone.addListener('press', handlePress);
  }
  handlers.push(handler);
  return () => {
    const index = handlers.lastIndexOf(handler);
    if (index >= 0) {
      handlers.splice(index, 1);
    }
  };
}

function handlePress() {
  if (!handlers.toReversed().some((handler) => handler())) {
    phone.leaveApp();
  }
}
