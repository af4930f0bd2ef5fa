import { act, fireEvent, render, screen } from '@testing-library/react-native';
import { createRef } from 'react';

import { MapSurface, type MapHandle } from '../../platform/map';

const mockMove = jest.fn();
const mockCamera = jest.fn();

jest.mock('react-native-maps', () => {
  const { useImperativeHandle } = require('react');
  const { View } = require('react-native');
  function MapView({ ref, ...props }: { ref: unknown }) {
    useImperativeHandle(ref, () => ({ animateToRegion: mockMove, animateCamera: mockCamera }));
    return <View {...props} />;
  }
  return { __esModule: true, default: MapView, Marker: View, PROVIDER_GOOGLE: 'google' };
});

const region = { latitude: 10.3, longitude: 123.9, latitudeDelta: 0.01, longitudeDelta: 0.01 };

const resize = (height: number) =>
  fireEvent(screen.getByTestId('map'), 'layout', {
    nativeEvent: { layout: { width: 390, height } },
  });

test('the map moves only while it can: ready, and not squeezed to nothing by a keyboard', () => {
  const map = createRef<MapHandle>();
  render(<MapSurface ref={map} startRegion={region} accessibilityLabel="Map" testID="map" />);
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

test('what grows beside the map neither hides the marker nor stops the map on its way', () => {
  const map = createRef<MapHandle>();
  const marker = { latitude: 10.304, longitude: 123.9 };
  const props = { ref: map, startRegion: region, accessibilityLabel: 'Map', testID: 'map' };
  render(<MapSurface {...props} />);
  resize(300);
  fireEvent(screen.getByTestId('map'), 'mapReady');

  screen.rerender(<MapSurface {...props} marker={marker} />);
  resize(200);
  expect(mockCamera).toHaveBeenCalledWith({ center: marker });

  mockCamera.mockClear();
  mockMove.mockClear();
  act(() => map.current?.moveTo(region));
  resize(300);
  expect(mockMove.mock.calls).toEqual([[region], [region]]);
  fireEvent(screen.getByTestId('map'), 'regionChangeComplete');
  resize(200);
  expect(mockMove).toHaveBeenCalledTimes(2);
  expect(mockCamera).toHaveBeenCalledTimes(1);
});
