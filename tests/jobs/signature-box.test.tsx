import { fireEvent, render, screen } from '@testing-library/react-native';

import { DrawingPad } from '../../platform/drawing-pad';

test.each([
  ['a touch that only trembles', [[2, 1]], 0],
  [
    'a cross',
    [
      [20, 20],
      [40, 40],
    ],
    1,
  ],
] as const)('%s is drawn as %j: lines that begin: %s', (_, moves, begun) => {
  const onBegin = jest.fn();
  render(<DrawingPad accessibilityLabel="Box" color="black" onBegin={onBegin} />);
  const touch = (event: string, [locationX, locationY]: readonly [number, number]) =>
    fireEvent(screen.getByLabelText('Box'), event, { nativeEvent: { locationX, locationY } });
  touch('responderGrant', [0, 0]);
  for (const place of moves) touch('responderMove', place);
  expect(onBegin).toHaveBeenCalledTimes(begun);
});
