namespace Tyrmoria.Entities.Tests;

public class TypedLayerTests
{
    readonly Contexts m_World = new();

    [Fact]
    public void A_component_is_added_replaced_and_removed()
    {
        ShipEntity ship = m_World.ship.CreateEntity();
        Assert.False(ship.hasCargo);
        Assert.Throws<EntityException>(() => ship.cargo);

        ship.AddCargo(10, "tea");
        Assert.Equal((10, "tea"), (ship.cargo.Tons, ship.cargo.Kind));
        Assert.Throws<EntityException>(() => ship.AddCargo(11, "tea"));

        ship.ReplaceCargo(12, null);
        Assert.Equal((12, null), (ship.cargo.Tons, ship.cargo.Kind));

        ship.RemoveCargo();
        Assert.False(ship.hasCargo);
        Assert.Throws<EntityException>(ship.RemoveCargo);

        ship.shouldTurnBack = true;
        ship.Destroy();
        Assert.False(ship.shouldTurnBack);
        Assert.Throws<EntityException>(() => ship.isSailing = true);
        Assert.Throws<EntityException>(ship.Destroy);
    }

    [Fact]
    public void A_unique_component_has_one_holder()
    {
        WeatherContext weather = m_World.weather;
        Assert.Throws<EntityException>(() => weather.wind);
        WeatherEntity holder = weather.SetWind(3);
        EntityException refused = Assert.Throws<EntityException>(() => weather.SetWind(4));
        Assert.StartsWith("Could not set Wind!\nWeather already has an entity with", refused.Message);

        weather.ReplaceWind(5);
        Assert.Same(holder, weather.windEntity);
        Assert.Equal(5, weather.wind.Speed);

        weather.RemoveWind();
        Assert.False(weather.hasWind);
        Assert.False(holder.Exists);

        weather.isStorm = weather.isStorm = true;
        Assert.Equal(1, weather.Count);
        weather.isStorm = false;
        Assert.Equal(0, weather.Count);
    }

    [Fact]
    public void An_entity_is_found_by_its_key_while_it_lives()
    {
        ShipEntity ship = m_World.ship.CreateEntity();
        ship.AddNumber(7);
        Assert.Same(ship, m_World.ship.GetEntityWithNumber(7));
        Assert.Null(m_World.port.GetEntityWithNumber(7));

        ship.ReplaceNumber(8);
        Assert.Null(m_World.ship.GetEntityWithNumber(7));
        Assert.Same(ship, m_World.ship.GetEntityWithNumber(8));
        Assert.Throws<EntityException>(() => m_World.ship.CreateEntity().AddNumber(8));

        ship.Destroy();
        Assert.Null(m_World.ship.GetEntityWithNumber(8));
    }

    [Fact]
    public void Entities_of_several_contexts_share_an_interface()
    {
        foreach (INumberEntity entity in (INumberEntity[])[m_World.ship.CreateEntity(), m_World.port.CreateEntity()])
        {
            entity.AddNumber(1);
            Assert.Equal(1, entity.number.Value);
        }
        Assert.Equal(["Port", "Ship", "Weather"], m_World.allContexts.Select(c => c.Name));
    }
}
