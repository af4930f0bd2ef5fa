import { act } from '@testing-library/react-native';
import { AppState, type AppStateStatus } from 'react-native';

type Listener = (state: AppStateStatus) => void;

const listeners = new Set<Listener>();

beforeEach(() => {
  listeners.clear();
  jest.spyOn(AppState, 'addEventListener').mockImplementation((name, listener) => {
    if (name === 'change') listeners.add(listener as Listener);
    return { remove: () => void listeners.delete(listener as Listener) };
  });
});

/** Sends the app to the background or back, and lets what follows from it happen. */
export async function setAppState(state: AppStateStatus): Promise<void> {
  await act(async () => {
    for (const listener of [...listeners]) listener(state);
  });
}
