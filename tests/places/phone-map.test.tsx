import { act, fireEvent, render, screen } from '@testing-library/react-native';
import { createRef } from 'react';

import { MapSurface, type MapHandle } from '../../platform/map';

const mockMove = jest.fn();

jest.mock('react-native-maps', () => {
  const { useImperativeHandle } = require('react');
  const { View } = require('react-native');
  function MapView({ ref, ...props }: { ref: unknown }) {
    useImperativeHandle(ref, () => ({ animateToRegion: mockMove }));
    return <View {...props} />;
  }
  return { __esModule: true, default: MapView, PROVIDER_GOOGLE: 'google' };
});

const region = { latitude: 10.3, longitude: 123.9, latitudeDelta: 0.01, longitudeDelta: 0.01 };

test('the map moves only while it can: ready, and not squeezed to nothing by a keyboard', () => {
  const map = createRef<MapHandle>();
  render(<MapSurface ref={map} startRegion={region} accessibilityLabel="Map" testID="map" />);
  const resize = (height: number) =>
    fireEvent(screen.getByTestId('map'), 'layout', {
      nativeEvent: { layout: { width: 390, height } },
    });
  const move = (latitude: number) => act(() => map.current?.moveTo({ ...region, latitude }));
  const moves = () => mockMove.mock.calls.map(([{ latitude }]) => latitude);

  move(1);
  resize(200);
  expect(moves()).toEqual([]);
  fireEvent(screen.getByTestId('map'), 'mapReady');
  expect(moves()).toEqual([1]);

  resize(0);
  move(2);
  expect(moves()).toEqual([1]);
  resize(200);
  expect(moves()).toEqual([1, 2]);
});
