import { simulatedFacility } from './simulated/facilities';

type Handler = () => boolean;

const phone = simulatedFacility('BackKey');
const handlers: Handler[] = [];
let isListening = false;

/** Android's back key. The last handler registered is asked first; true ends the asking. */
export function addBackKeyListener(handler: Handler): () => void {
  if (!isListening) {
    isListening = true;
    phone.addListener('press', press);
  }
  handlers.push(handler);
  return () => {
    const index = handlers.lastIndexOf(handler);
    if (index >= 0) {
      handlers.splice(index, 1);
    }
  };
}

function press() {
  if (!handlers.toReversed().some((handler) => handler())) {
    phone.leaveApp();
  }
}
